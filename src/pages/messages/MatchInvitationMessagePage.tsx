/*
 * Shows the words of an invitation and, once the match has been fetched by the id in the message,
 * a card about it. Accepting signs nobody up yet: it opens the page of the match. Refusing only
 * closes this page and sends nothing. If the shared state of the match says that it is gone, a
 * text takes the place of both buttons.
 */
import type { ReactNode } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { QualificationType } from '../../common/enums.ts';
import { LocalIconUtil } from '../../common/pictures.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { matchModeOf, startText } from '../../models/match_start.ts';
import type { SystemMessageData } from '../../models/messages.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { usePolled } from '../../ui/useLoaded.ts';
import { GameTypeBuilder } from '../shared/matches/GameTypeBuilder.tsx';
import styles from './MatchInvitationMessagePage.module.css';
import { MessageContent } from './MessageText.tsx';

/** Somebody would like the user to play in a match. Whoever accepts signs up on the page of the match. */
export default function MatchInvitationMessagePage({ extra: message }: { extra: SystemMessageData }) {
  const matchId = message.ext?.match_id;
  const askForMatch = async () => {
    // Thrown inside the polled function, so a missing id takes the same path as a failed request
    // and is reported in the same way. The loose comparison catches null and undefined, but lets
    // an id of 0 through.
    if (matchId == null) throw new Error('an invitation without a match');
    // The user hears only that it failed, whatever the hall has to say.
    return KtWsApi.getMatchDetail(matchId).catch((cause) => {
      // The original error stays attached as the cause, so the real reason isn't lost although it
      // isn't shown.
      throw new Error('no match for an invitation', { cause });
    });
  };
  // The match is undefined until the first answer, and the page shows the message without the
  // card. Overlay and toast tell the user that something is still being fetched or has failed.
  const { data: match } = usePolled(askForMatch, { isCalm: true, overlay: true, toast: true });
  return (
    <KtScaffold appBar={<KtAppBar title={message.title ?? '参赛邀请'} />}>
      <div className={styles.invitation}>
        <MessageContent message={message} />
        {match && <MatchCard match={match} matchId={matchId ?? 0} />}
      </div>
    </KtScaffold>
  );
}

/**
 * Being a component of its own, it runs its hooks only once there is a match. As none is fetched
 * without an id, the 0 that the page falls back on merely satisfies the type.
 */
function MatchCard({ match, matchId }: { match: MatchLiveListItemData; matchId: number }) {
  // Given to pop by the refusing button, to say which page is to be closed.
  const view = useView();
  const details = read(MatchDetailsProvider, matchId);
  // Selects the one value that decides between buttons and text, so the card follows when the
  // match goes while the invitation is open. The wording comes from the same holder.
  const isGone = useHolderValue(details, ({ isGone }) => isGone);
  // Shared by the card and the accepting button, as both lead to the same place. The card keeps
  // this tap even when the match is gone and the buttons are not there.
  const accept = () => void KtRouter.goLiveTournamentDetailsPage(matchId);
  // A missing entry_count reads as 0 teams, and a limit that is 0 or missing as none: 12 teams of
  // 32 give 12队/32队, without a limit 12队/无上限.
  const { entry_count, max_entry_limit, qualification_type, qualification } = match;
  // Only free entry and entry by card have an item in the strip; any other qualification type
  // shows nothing. For cards the number needed follows the x, or 0 if it is missing.
  return (
    <KtGestureDetector className={styles.match} onTap={accept}>
      <span className={styles.panel}>
        <KtImage src={LocalIconUtil.getMatchIcon(match.icon)} width={70} height={70} borderRadius={6.67} />
        <span className={styles.words}>
          <span className={styles.line}>
            <KtText className={styles.title} fontWeight={500}>
              {match.title}
            </KtText>
            <span className={styles.details}>
              <KtText color="var(--text-dim)" fontSize="small">
                详情
              </KtText>
              <img src="assets/images/main/person_center/message/icon_go.png" alt="" width={12} height={12} />
            </span>
          </span>
          <GameTypeBuilder gameType={match.game_type} color="#4f9d76" />
          <span className={styles.line}>
            <Item icon="icon_date">{startText(matchModeOf(match), match.start_time, 'MM-dd HH:mm')}</Item>
            <Item icon="icon_address">{match.address || '--'}</Item>
          </span>
        </span>
      </span>
      <span className={styles.strip}>
        <Item icon="icon_people">
          {entry_count ?? 0}队/{max_entry_limit ? `${max_entry_limit}队` : '无上限'}
        </Item>
        {qualification_type === QualificationType.free && <Item icon="icon_coupon_grey">免费</Item>}
        {qualification_type === QualificationType.card && (
          <Item icon="icon_coupon_blue"> x {qualification?.num ?? 0}</Item>
        )}
        {isGone ? (
          <KtText className={styles.gone} color="var(--text-dim)" fontSize="small" textAlign="right" maxLines={2}>
            {details.goneText}
          </KtText>
        ) : (
          <span className={styles.buttons}>
            <KtButton
              text="拒绝"
              height={28}
              textSize={12}
              textColor="var(--text-dim)"
              bgColor="var(--page)"
              onTap={() => KtRouter.pop(view)}
            />
            <KtButton text="接受" height={28} textSize={12} onTap={accept} />
          </span>
        )}
      </span>
    </KtGestureDetector>
  );
}

/**
 * The icon is a bare file name: folder and .png are added here, so a picture of that name has to
 * exist among the message assets.
 */
const Item = ({ icon, children }: { icon: string; children: ReactNode }) => (
  <span className={styles.item}>
    <img src={`assets/images/main/person_center/message/${icon}.png`} alt="" width={14} height={14} />
    <KtText color="var(--text-soft)" fontSize="small">
      {children}
    </KtText>
  </span>
);
