/*
 * Draws one row of a managed match list and starts what can be done with the match: open it,
 * delete it or invite people. Who manages the list comes in as `creatorType` and `creatorId` and
 * is used for the deletion, whereas the invitation goes by the match's own creator and level. The
 * row changes nothing in the list itself; it shows the `match` it is given, so a deleted match
 * stays until the list around it loads again.
 */
import { HttpApi } from '../../api/http_api.ts';
import { DetailPageSourceType, GameType, MatchLevel, MatchMode, MatchStatus } from '../../common/enums.ts';
import { LocalIconUtil } from '../../common/pictures.ts';
import type { MatchManagementListItemData } from '../../models/managed_matches.ts';
import { matchModeOf, startText } from '../../models/match_start.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { DeleteMatchDialog } from '../shared/matches/DeleteMatchDialog.tsx';
import { GameTypeBuilder } from '../shared/matches/GameTypeBuilder.tsx';
import card from '../shared/matches/MatchItemView.module.css';
import { EntryFee, Fact } from '../shared/matches/MatchItemView.tsx';
import styles from './MatchItemViewByMatchManage.module.css';

type Match = { match: MatchManagementListItemData };
/** The venue or zone that is managed, and which of them it is. */
export type Creator = { creatorType: number; creatorId: number };

/** The status of a match that people can find. */
const published = 1;

/** A match as those who run it see it in their list. */
export function MatchItemViewByMatchManage({ match, creatorType, creatorId }: Match & Creator) {
  const id = match.id ?? 0;
  // Opens the details with `edit` as their source, which is how that page is told that a manager
  // has come from here.
  const open = () => void KtRouter.goLiveTournamentDetailsPage(id, { detailPageSourceType: DetailPageSourceType.edit });
  const remove = () =>
    DeleteMatchDialog.show(match.title, async (dialog) => {
      // The dialog closes only after this has resolved. If the request is refused, the next line
      // is not reached and the dialog stays for another try. It is closed through its own entry,
      // so that a user who has gone back in the meantime does not lose the page beneath it.
      await HttpApi.deleteMatch(creatorId, id, creatorType);
      dialog.entry.close();
    });
  const invite = () => {
    const creator = match.creator_id ?? 0;
    // A match without a level counts as one of a venue, whose members are listed directly. Any
    // other level leads to the list of venues first. Mind the order of the arguments: the first
    // call takes the creator before the match, the second the match before the creator, and as all
    // are numbers the type checker would not notice a swap.
    if ((match.match_level ?? MatchLevel.community) === MatchLevel.community)
      void KtRouter.goCommunityMatchInvitationPage(creator, id);
    else void KtRouter.goUnionMatchInvitationPage(id, creator);
  };
  // Without a handler for any status but `published`, a tap on the card opens nothing. A missing
  // status counts as not published too. Deleting and inviting do not depend on this.
  return (
    <KtGestureDetector className={styles.card} onTap={match.status === published ? open : undefined}>
      <span className={card.panel}>
        <KtImage src={LocalIconUtil.getMatchIcon(match.icon)} width={70} height={70} borderRadius={6.67} />
        <span className={styles.words}>
          <span className={styles.title}>
            <KtText fontSize="text" maxLines={3}>
              {match.title ?? '--'}
            </KtText>
            <KtText className={styles.published} fontSize={10.67} color="var(--text-dim)">
              已发布
            </KtText>
          </span>
          <GameTypeBuilder gameType={match.game_type} />
          <Start match={match} />
        </span>
      </span>
      <span className={styles.strip}>
        <Fact icon={<img src="assets/images/main/scene_module/icon_people.png" alt="" width={13.3} height={13.3} />}>
          {match.entry_count ?? 0}/{match.max_entry_limit ?? 0}
        </Fact>
        <EntryFee match={match} hasLevel={(match.vip_free_level ?? 0) >= 1} />
        <span className={styles.actions}>
          <KtGestureDetector className={styles.action} onTap={remove}>
            <KtText fontSize={11.33} color="var(--text-dim)">
              删除
            </KtText>
          </KtGestureDetector>
          {match.match_status === MatchStatus.over ? (
            <span className={styles.action}>
              <KtText fontSize={11.33} color="var(--text-dim)">
                已结束
              </KtText>
            </span>
          ) : (
            <KtGestureDetector className={`${styles.action} ${styles.gold}`} onTap={invite}>
              <KtText fontSize={11.33} color="#000">
                邀请
              </KtText>
            </KtGestureDetector>
          )}
        </span>
      </span>
    </KtGestureDetector>
  );
}

/** A single table begins when its players are there, any other match at its hour. */
function Start({ match }: Match) {
  // Worked out before the branch since both outcomes need it: the first shows the mode's name, the
  // second passes it to `startText` along with the time.
  const mode = matchModeOf(match);
  if (match.game_type === GameType.fourPersonIndividual)
    return (
      <KtText fontSize={11.33} color="var(--text-dim)">
        {MatchMode.getName(mode)}
      </KtText>
    );
  return (
    <Fact icon={<img src="assets/images/main/scene_module/icon_calendar.png" alt="" width={13.3} height={13.3} />}>
      {startText(mode, match.start_time, 'MM-dd HH:mm')}
    </Fact>
  );
}
