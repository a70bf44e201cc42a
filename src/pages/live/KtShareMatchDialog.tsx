/*
 * Loads a match, together with the union or community that holds it, and draws a poster with a QR
 * code and a code to copy. The level of the match decides twice: in loadPoster which holder is
 * fetched, and in Card which of two layouts is used. Invitation and Way are the parts both layouts
 * share. Nothing is drawn in the frame until all requests have been answered, and a failure closes
 * the dialog.
 */
import { type ReactNode, useEffect } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { GameType, MatchLevel } from '../../common/enums.ts';
import { characters } from '../../common/format.ts';
import { LocalIconUtil } from '../../common/pictures.ts';
import { QrcodeType } from '../../common/qrcode.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchDetailData } from '../../models/match.ts';
import { useView } from '../../navigation/hooks.ts';
import { ClipboardUtil } from '../../ui/clipboard.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtPopup } from '../../ui/feedback/KtPopup.tsx';
import { KtQRCode } from '../../ui/media/KtQRCode.tsx';
import { BottomAppInfo, BuildSharePassword, PosterFrame } from '../../ui/share/poster.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import styles from './KtShareMatchDialog.module.css';

/**
 * Derived from the loader, so a field added to its result reaches Card without a second
 * declaration.
 */
type Poster = Awaited<ReturnType<typeof loadPoster>>;

/** The poster that brings people to a match: what is played and when, and what lets them in. */
export function KtShareMatchDialog({ matchId }: { matchId: number }) {
  const view = useView();
  const { data, hasFailed } = useLoaded(() => loadPoster(matchId), { toast: 'plain' });
  // Without this a failed load would leave the frame in its loading state for good, as data never
  // arrives. Closing is a side effect and therefore waits for the render to finish.
  useEffect(() => {
    if (hasFailed) view.entry.close();
  }, [hasFailed, view]);
  return <PosterFrame isLoading={!data}>{data && <Card id={matchId} {...data} />}</PosterFrame>;
}

async function loadPoster(matchId: number) {
  // The match has to come first: its level and creator_id decide whether a second request is made
  // and for whom.
  const match = await HttpApi.getMatchDetail(matchId);
  // A match without a level is treated as an official one, and so gets the card without a holder.
  const level = match.match_level ?? MatchLevel.official;
  // The same field names a union or a community, depending on the level; the two lines below pick
  // the matching request.
  const id = match.creator_id ?? 0;
  if (level === MatchLevel.union) return { match, level, holder: await HttpApi.getUnionDetail(id) };
  if (level === MatchLevel.community) return { match, level, holder: await HttpApi.getCommunityDetail(id) };
  // Official and personal matches end here, and so does any level not named above. Card tells
  // these cases apart by the level first and by the missing holder afterwards.
  return { match, level, holder: null };
}

function Card({ id, match, level, holder }: Poster & { id: number }) {
  // Built once up front because both layouts place the same element in their foot.
  const way = <Way id={id} match={match} />;
  // These two levels need no holder and differ merely in a style class and the words in the
  // wreath.
  if (level === MatchLevel.official || level === MatchLevel.personal)
    return (
      <div className={`${styles.card} ${level === MatchLevel.official ? styles.official : styles.personal}`}>
        <div className={`${styles.panel} ${styles.high}`}>
          <div className={styles.head}>
            <Wreath size={20}>
              <KtText color="var(--gold)" fontSize="text">
                {level === MatchLevel.official ? '官方赛' : '训练区赛'}
              </KtText>
            </Wreath>
            <KtText fontSize={18} fontWeight={600} maxLines={2} textAlign="center">
              {match.title}
            </KtText>
          </div>
          <div className={styles.foot}>
            <Invitation match={match} height={55} />
            {way}
          </div>
        </div>
        <BottomAppInfo />
      </div>
    );
  // A level that is none of the four known ones has no holder and draws no card. The check also
  // narrows the type, so that image, title and _id can be read below.
  if (!holder) return null;
  // With a holder at hand the level is union or community, so one flag is enough for the styles,
  // the kind of picture and the wording of the id.
  const isZone = level === MatchLevel.union;
  // A union picture is first looked up among the local icons, and its own source is used when
  // there is none. A community picture is drawn as an avatar instead.
  return (
    <div className={`${styles.card} ${isZone ? styles.zone : styles.venue}`}>
      <div className={styles.holder}>
        <Wreath size={60}>
          <div className={styles.logo}>
            {isZone ? (
              <KtImage
                src={LocalIconUtil.getMatchIcon(holder.image) ?? holder.image}
                width={89.33}
                height={89.33}
                borderRadius={15}
              />
            ) : (
              <KtImage src={holder.image} avatarMode width={89.33} height={89.33} />
            )}
          </div>
        </Wreath>
        <KtText color="var(--gold)" fontWeight={600} lineHeight={1.3} maxLines={2} textAlign="center">
          {holder.title}
        </KtText>
        <KtText color="var(--text-soft)" fontSize="tiny">
          {isZone ? '赛区' : '赛馆'}ID: {holder._id}
        </KtText>
      </div>
      <div className={styles.panel}>
        <div className={styles.head}>
          <KtText fontWeight={600} lineHeight={1.3} maxLines={2} textAlign="center">
            {match.title}
          </KtText>
          <Invitation match={match} height={46} />
        </div>
        <div className={styles.foot}>{way}</div>
      </div>
      <BottomAppInfo />
    </div>
  );
}

/** The password, or else the number by which the match is found. */
function Invitation({ match, height }: { match: MatchDetailData; height: number }) {
  const { join_password, share_code } = match;
  // The password wins when there are both: with join_password "ab12" and share_code "8801" the
  // poster shows and copies "ab12". The label of the button tests join_password too, so it names
  // the code that was picked.
  const code = join_password || share_code || '';
  return (
    <>
      <BuildSharePassword password={code} height={height} />
      <KtButton
        text={join_password ? '复制密码' : '复制房间号'}
        width={100}
        height={25}
        textSize={12}
        gradientColors={['#f8ea8d', 'var(--gold)']}
        onTap={() => void ClipboardUtil.copyText(code)}
      />
    </>
  );
}

/** The code that leads to the match, and what there is to know before one goes there. */
function Way({ id, match: { game_type, start_time, address } }: { id: number; match: MatchDetailData }) {
  // A start_time that is missing or 0 prints as two dashes.
  const time = start_time ? KtTimeUtil.timeFormat(start_time, 'yyyy.MM.dd HH:mm') : '--';
  // A match of four individuals starts when it is full, so that is said in place of a time. The
  // texts double as React keys below and therefore have to differ from each other.
  const facts = [gameName(game_type), game_type === GameType.fourPersonIndividual ? '人满开赛' : time];
  // The popup with the whole address is switched off for fewer than 5 characters: one of 4 has
  // none, one of 5 does. Without an address the facts get another class.
  return (
    <>
      <KtText color="var(--text-soft)" fontSize="small">
        扫码加入该赛事！
      </KtText>
      <KtQRCode text={QrcodeType.createShareMatchQrcodeData(id)} size={115} padding={8} borderRadius={8} />
      <div className={`${styles.facts} ${address ? '' : styles.halves}`}>
        {facts.map((fact) => (
          <KtText key={fact} color="var(--text-dim)" fontSize="tiny">
            {fact}
          </KtText>
        ))}
        {address && (
          <div className={styles.address}>
            {KtPopup.text(
              <KtText color="var(--text-dim)" fontSize="tiny">
                {address}
              </KtText>,
              address,
              { disable: characters(address).length < 5 },
            )}
          </div>
        )}
      </div>
    </>
  );
}

/** Shorter than elsewhere, to leave room for the time. */
function gameName(gameType: number | null): string {
  // These two groups of types have to be caught before the general name, which would otherwise be
  // used for them as well.
  if (GameType.isDuplicatePair(gameType)) return '复式双人瑞士移位';
  if (GameType.isTeamOfFour(gameType)) return '复式四人瑞士移位';
  return GameType.getName(gameType);
}

/**
 * Draws the same half twice and flips the second by a style class. The size applies to each half,
 * so 60 puts a laurel of 60 pixels on either side of the children. They take their colour from the
 * surrounding text colour.
 */
const Wreath = ({ size, children }: { size: number; children: ReactNode }) => (
  <div className={styles.wreath}>
    <Laurel size={size} />
    {children}
    <Laurel size={size} isMirrored />
  </div>
);

/** Half a wreath, which opens to the right. */
const Laurel = ({ size, isMirrored }: { size: number; isMirrored?: boolean }) => (
  <svg width={size} height={size} viewBox="0 0 60 60" className={isMirrored ? styles.mirrored : undefined} aria-hidden>
    <path d="M46 54C22 50 12 30 21 7" fill="none" stroke="currentColor" strokeWidth="2" />
    {[
      [38, 52, -100],
      [27, 46, -85],
      [19, 36, -65],
      [16, 25, -45],
      [18, 14, -25],
      [33, 49, -20],
      [24, 39, 0],
      [19, 28, 20],
      [19, 17, 35],
      [21, 8, 12],
    ].map(([x, y, turn]) => (
      <path
        key={`${x} ${y}`}
        d="M0 0C5-3 5-10 0-14-5-10-5-3 0 0Z"
        transform={`translate(${x} ${y}) rotate(${turn})`}
        fill="currentColor"
      />
    ))}
  </svg>
);
