/*
 * Puts a button on a result panel and, when it is tapped, lays a poster of that result over the
 * table. The button hands its own options on to the poster, which chooses between two layouts by
 * match type: a competition of four gets one table made from the whole result, other matches get
 * the own team with its totals and a table of its rounds. Both share a header with the organiser,
 * the match title and a QR code that leads to the match.
 */
import { GameType } from '../../common/enums.ts';
import { QrcodeType } from '../../common/qrcode.ts';
import { useView } from '../../navigation/hooks.ts';
import type { PBLiveMatchGroupData, PBLiveMatchTeamData, PBMatchLiveTeamResult } from '../../net/generated/messages.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtQRCode } from '../../ui/media/KtQRCode.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import type { GameModel } from '../model/game_model.ts';
import { totalFigures } from './figures.tsx';
import { HeadPicture } from './HeadPicture.tsx';
import { OverlayManager } from './OverlayManager.tsx';
import { OrganiserPicture, organiserOf } from './organiser.tsx';
import styles from './ShareResultInGame.module.css';
import { CardPanel } from './share_panel.tsx';
import { CompetitionTable, RoundTable } from './share_tables.tsx';

/**
 * Button and poster take the same options, so the button can spread its own into the poster.
 * Whatever the poster needs in addition has to be given to the button too.
 */
type Options = { game: GdGame; data: PBMatchLiveTeamResult };

/** Opens the poster of a result, in a corner of the panel that shows it. */
export function ShareResultButton(options: Options) {
  // The view comes from a hook, so it is taken while rendering and not inside the tap handler,
  // where hooks may not be called.
  const view = useView();
  const share = () => OverlayManager.showOverlay(view, 'shareResultOverlay', <ShareResultInGame {...options} />);
  return (
    <KtGestureDetector className={styles.button} onTap={share}>
      <img src="assets/images/gameGd/share/share_Icon.png" alt="" width={20} height={20} />
      <KtText fontSize={14} color="var(--gold)">
        分享成绩
      </KtText>
    </KtGestureDetector>
  );
}

/** How the own team did in the match, to show to friends. */
function ShareResultInGame({ game: { gameModel }, data }: Options) {
  // A competition of four shows no team rank: the header gets 0, which it leaves out. Its table is
  // given the whole result, whereas the round table gets only the team's rounds.
  const isCompetition = gameModel.mMatchType === GameType.fourPersonIndividual;
  return (
    <CardPanel
      label="分享成绩"
      onClose={() => OverlayManager.removeOverlay('shareResultOverlay')}
      buttonsAt="right"
      className={styles.card}
    >
      <Header model={gameModel} rank={isCompetition ? 0 : data.team.rank} />
      {isCompetition ? (
        <CompetitionTable model={gameModel} data={data} />
      ) : (
        <>
          <Team model={gameModel} team={data.team} />
          <RoundTable model={gameModel} rounds={data.team.rounds} />
        </>
      )}
    </CardPanel>
  );
}

/**
 * Each name ends in the dot that parts it from the match title written right after it. A match
 * type without an entry gives undefined, which React draws as nothing, so the title then stands
 * alone and without a dot.
 */
const formatNames: Record<number, string> = {
  [GameType.doubleMatchPoints]: '复式双人·',
  [GameType.doubleImps]: '复式双人·',
  [GameType.fourPersonSwiss]: '复式四人团体·',
  [GameType.fourPersonRoundRobin]: '复式四人团体·',
  [GameType.fourPersonIndividual]: '四人竞技·',
  [GameType.singlePlayerPoints]: '单人积分·',
  [GameType.doubleTeams]: '非复式双人·',
};

/** Where there is no rank, or none that is known, it isn't named. */
function Header({ model, rank }: { model: GameModel; rank: number }) {
  // The match supplies the organiser, the title and the id in the QR code; the model itself is
  // needed only for the match type, which picks the format name.
  const { match } = model;
  const { name, circle } = organiserOf(match);
  return (
    <header className={styles.header}>
      <img src="assets/images/gameGd/share/logo.png" alt="Pemvo" width={70} height={22} />
      {circle && <OrganiserPicture circle={circle} size={30} />}
      <div className={styles.organiser}>
        <KtText fontSize={13} fontWeight={500} maxLines={2}>
          {name}
        </KtText>
      </div>
      <KtText fontSize={13} color="var(--text-soft)" maxLines={2} className={styles.match}>
        {formatNames[model.mMatchType]}
        {match.title}
      </KtText>
      {rank > 0 && (
        <KtText fontSize={13} fontWeight={500} color="var(--gold)" className={styles.rank}>
          排名: 第{rank}名
        </KtText>
      )}
      <div className={styles.code}>
        <KtQRCode text={QrcodeType.createShareMatchQrcodeData(match.matchId)} size={32} padding={2} />
        <span>扫码下载</span>
      </div>
    </header>
  );
}

/**
 * A match of four-person teams is headed by the team's number and name, others by the pictures of
 * members. The totals follow in both cases; figures without a text have already been dropped by
 * totalFigures.
 */
function Team({ model, team }: { model: GameModel; team: PBLiveMatchTeamData }) {
  const { teamid, teamName, groups } = team;
  // With single points only the first group is shown, otherwise the first and the last: of [a, b,
  // c, d] that is a and d. Without groups, slice gives an empty list, but the pair becomes
  // [undefined, undefined], which is why each member is checked before it is drawn.
  const members = model.mMatchType === GameType.singlePlayerPoints ? groups.slice(0, 1) : [groups[0], groups.at(-1)];
  return (
    <div className={styles.team}>
      {model.isFourTeamMatch() ? (
        <div className={styles.name}>
          <KtText fontSize={20} fontWeight={700}>
            {teamid}队
          </KtText>
          <KtText fontSize={12} color="var(--text-soft)" maxLines={2}>
            {teamName}
          </KtText>
        </div>
      ) : (
        members.map((member) => member && <Member key={member.uid} {...member} isOwn={model.isSelf(member.uid)} />)
      )}
      <div className={styles.totals}>
        {totalFigures(model, 'poster', team).map(({ title, text }) => (
          <div key={title}>
            <KtText fontSize={15} fontWeight={700} color="var(--gold)">
              {text}
            </KtText>
            <KtText fontSize={10} color="var(--text-dim)">
              {title}
            </KtText>
          </div>
        ))}
      </div>
    </div>
  );
}

/**
 * The fields of a group are spread into the props, so picture and name come straight from the
 * message. isOwn is added by the caller and marks the user twice, with a small badge on the
 * picture and a golden name.
 */
const Member = ({ icon, name, isOwn }: PBLiveMatchGroupData & { isOwn: boolean }) => (
  <div className={styles.member}>
    <div className={styles.head}>
      <HeadPicture icon={icon} size={30} />
      {isOwn && <img src="assets/images/gameGd/share/self.png" alt="" width={12} height={12} />}
    </div>
    <KtText fontSize={12} color={isOwn ? 'var(--gold)' : 'var(--text-dim)'} maxLines={2}>
      {name}
    </KtText>
  </div>
);
