import { GameType } from '../../common/enums.ts';
import { gainOf, placeOf, playersByTeam } from '../../models/deals.ts';
import type { Game, Player } from '../../models/hands.ts';
import { UserInfoProvider } from '../../state/account.ts';
import type { MatchRecordProvider } from '../../state/records.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './CommonPlayerInfoWidget.module.css';

type Options = { deal: Game; match: MatchRecordProvider };

/** Who played a deal, in which places they went out, and what it brought each team. */
export function CommonPlayerInfoWidget({ deal, match }: Options) {
  const { isShowRealName, countsPoints, gameType } = match;
  return (
    <div className={styles.deal}>
      <span className={styles.teams}>
        {[...playersByTeam(deal)].map(([team, players]) => (
          <span key={team} className={styles.team}>
            {GameType.isMulti(gameType) && (
              <KtText className={styles.number} color="var(--text-dim)" fontSize="small">
                {team}队
              </KtText>
            )}
            <span className={styles.players}>
              {players.map((player) => (
                <PlayerInfo key={player.uid} {...{ deal, player, isShowRealName }} />
              ))}
            </span>
            <KtText className={styles.gain} fontSize="text" fontWeight={700} textAlign="center">
              {gainOf(deal, Number(team), countsPoints)}
            </KtText>
          </span>
        ))}
      </span>
    </div>
  );
}

function PlayerInfo({ deal, player, isShowRealName }: { deal: Game; player: Player; isShowRealName: boolean }) {
  const { userId } = useHolder(UserInfoProvider);
  const { uid, icon, name, nick } = player;
  return (
    <span className={styles.player}>
      <KtImage src={icon} avatarMode width={20} height={20} borderWidth={0.5} borderColor="#8a8f96" />
      <KtText color={Number(uid) === userId ? 'var(--gold)' : 'var(--text-soft)'} fontSize="small">
        {(isShowRealName ? name : nick) ?? '--'}
      </KtText>
      <KtText className={styles.place} color="var(--text-dim)" fontSize="tiny">
        {placeOf(deal, player)}
      </KtText>
    </span>
  );
}
