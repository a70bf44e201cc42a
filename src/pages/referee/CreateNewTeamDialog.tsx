/*
 * Collects one player for each place of a team, or a single player, and passes their user ids on
 * in the order of the places. The game type decides the places, and each place gets a search of
 * its own that turns typed text into a player. On confirmation all searches are awaited first,
 * then the team is checked as a whole. Only a team without a problem reaches the caller; otherwise
 * a toast names the first thing to put right.
 */
import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { GameType } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import type { Entry } from '../../navigation/stack.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { errorMessage, useUserRequest } from '../../ui/feedback/request.ts';
import { TypedSearch } from '../../ui/forms/useTypedSearch.ts';
import styles from './CreateNewTeamDialog.module.css';
import { type FoundPlayer, PlayerSearch } from './PlayerSearch.tsx';

type Options = {
  matchId: number;
  gameType: number;
  /** Gets the user ids in the order of the places. The dialog stays until its caller closes it. */
  onConfirm: (userIds: number[]) => void;
};

/** Puts a team together, or finds a single player, for a match that one can no longer sign up for. */
export const CreateNewTeamDialog = {
  show: (options: Options): Entry =>
    KtCustomDialog.show({
      title: GameType.isMulti(options.gameType) ? '新建队伍' : '加入选手',
      content: <NewTeam {...options} />,
    }),
};

/** The places of a team, under the words that stand above them. */
function placesOf(gameType: number): { title?: string; places: number[] }[] {
  // This has to come first: a game that is not for teams still needs one place, without a title.
  if (!GameType.isMulti(gameType)) return [{ places: [0] }];
  if (GameType.isTeamOfFour(gameType))
    return [
      { title: '开室', places: [0, 1] },
      { title: '闭室', places: [2, 3] },
    ];
  if (!GameType.isTeamOfTwo(gameType)) return [];
  return [
    { title: '队员 1', places: [0] },
    { title: '队员 2', places: [1] },
  ];
}

function NewTeam({ matchId, gameType, onConfirm }: Options) {
  const view = useView();
  const request = useUserRequest();
  const groups = placesOf(gameType);
  const isMulti = GameType.isMulti(gameType);
  // The numbers of the places serve as indexes into the team below, so across the groups they must
  // run from 0 upwards without a gap: two rooms of two give 0, 1, 2, 3.
  const places = groups.flatMap((group) => group.places);
  // Takes the first match only, and gives undefined when there is none. A user without an id gets
  // uid 0, which the check on confirmation treats as not found.
  const search = async (keyword: string): Promise<FoundPlayer | undefined> => {
    const [user] = await HttpApi.searchTeammate(keyword, { matchId });
    return user && { uid: user.id ?? 0, name: user.mnick ?? '--', icon: user.micon, phone: user.tel ?? '' };
  };
  // The initializer runs once, so every place keeps the same search, with what was typed and
  // found, through all later renders.
  const [team] = useState(() => places.map(() => new TypedSearch(search)));

  const confirm = () =>
    request(async () => {
      // A tap can come while a search is still under way; without the wait, a player about to be
      // found would count as missing.
      await Promise.all(team.map((player) => player.settle()));
      // Things may have changed during the wait. If another view lies on top by now, or some
      // search is unsettled again, the tap is dropped without a message.
      if (!view.isOnTop || !team.every(({ isSettled }) => isSettled)) return;
      // Once this finds no problem, every place has a nonzero uid, so the fallback to 0 below only
      // satisfies the types.
      const problem = problemOf(team, isMulti);
      if (problem) KtToast.showToast(problem);
      else onConfirm(team.map(({ found }) => found?.uid ?? 0));
    });
  return (
    <div className={styles.content}>
      <KtText fontSize="text" color="var(--text-soft)">
        {isMulti ? '请搜索新建队员' : '请搜选手ID或手机号码'}
      </KtText>
      <div className={places.length > 2 ? styles.scrolling : styles.places}>
        {groups.map((group) => (
          <div key={group.places[0]} className={styles.places}>
            {group.title && (
              <KtText fontSize="small" color="var(--text-dim)">
                {group.title}
              </KtText>
            )}
            {group.places.map((place) => (
              <PlayerSearch key={place} label={isMulti ? `队员 ${place + 1}` : undefined} player={team[place]} />
            ))}
          </div>
        ))}
      </div>
      <KtButton text="确认" height={40} margin="4px 0 0" onTap={confirm} />
    </div>
  );
}

/**
 * Gives the message for the first problem in the order of the places, or undefined if the team can
 * be sent.
 */
function problemOf(team: TypedSearch<FoundPlayer>[], isMulti: boolean): string | undefined {
  for (const [place, { text, found, failure }] of team.entries()) {
    if (!text) return isMulti ? `请输入队员${place + 1}的手机号或ID` : '请输入选手的手机号或ID';
    // Uid 0 fails here just as no result does. The search's own failure goes along, so that it can
    // be told apart from a wrong number.
    if (!found?.uid) return errorMessage(failure, `请输入正确的队员${place + 1}手机号或ID`);
  }
  // Reached only when each place has a player, so two empty places can't pass for a duplicate.
  // Uids 7, 9, 7 make a set of 2 for a team of 3, and are refused.
  if (new Set(team.map(({ found }) => found?.uid)).size < team.length) return '请勿重复添加队员';
}
