/*
 * Opens the sign-in page of a match for one player, chosen in a dialog. The game type decides how:
 * with teams of several, the referee picks a team and then a member, otherwise searches for the
 * player. Both ways end in openTicket, which checks the user id before it navigates.
 */
import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { GameType } from '../../common/enums.ts';
import type { LiveSignUpData } from '../../models/staff.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { DropDownMenuList } from '../../ui/forms/DropDownMenuList.tsx';
import { KtCheckBox } from '../../ui/forms/KtCheckBox.tsx';
import { useTypedSearch } from '../../ui/forms/useTypedSearch.ts';
import { TeammateCard } from '../shared/people/TeammateCard.tsx';
import { CustomRadio, RadioMark } from './CustomRadio.tsx';
import { type FoundPlayer, PlayerSearch } from './PlayerSearch.tsx';
import styles from './PrintSignDialog.module.css';

type Options = { matchId: number; teams: LiveSignUpData[]; gameType: number };

/** For a player who has lost the ticket: shows it on the referee's phone. */
export const PrintSignDialog = {
  show(options: Options): void {
    const Content = GameType.isMulti(options.gameType) ? TeamChoice : PlayerChoice;
    KtCustomDialog.show({
      title: '补打签到',
      content: <Content {...options} />,
    });
  },
};

function PlayerChoice({ matchId }: Options) {
  const view = useView();
  const request = useUserRequest();
  // Turns the answer into the shape of the card. A missing uid becomes 0, which openTicket
  // refuses, so such a player can be shown but not opened.
  const player = useTypedSearch(async (keyword): Promise<FoundPlayer> => {
    const { uid, name, micon, tel } = await HttpApi.searchTeamUserByReferee(matchId, keyword);
    return { uid: uid ?? 0, name: name ?? '--', icon: micon, phone: tel ?? '--' };
  });
  const print = () =>
    request(async () => {
      // Waits for the search to settle before reading found, so a tap straight after typing
      // doesn't act on a search that is still running.
      await player.settle();
      // During the wait the referee may have closed this dialog or opened something above it. In
      // that case no page may open any more.
      if (view.isOnTop && player.isSettled) openTicket(matchId, player.found?.uid);
    });
  return (
    <div className={styles.content}>
      <Heading>请搜索补打签到选手</Heading>
      <PlayerSearch player={player}>
        <KtCheckBox value />
      </PlayerSearch>
      <PrintButton onTap={print} />
    </div>
  );
}

function TeamChoice({ matchId, teams }: Options) {
  // Undefined if there are no teams. Then there are no members and no user id, and the print
  // button does nothing.
  const [team, setTeam] = useState<LiveSignUpData | undefined>(teams[0]);
  const members = team?.team_members ?? [];
  const [chosen, choose] = useState<number>();
  // Until a member is tapped, the first one of the team counts as chosen, and is shown so by the
  // radios.
  const userId = chosen ?? members[0]?.uid;
  return (
    <div className={styles.content}>
      <Heading>选择队伍</Heading>
      <DropDownMenuList
        label="选择队伍"
        options={teams.map((one) => ({ label: `${one.team_id ?? 0}队`, value: one.team_id ?? 0 }))}
        value={team?.team_id ?? 0}
        onChanged={(id) => {
          // Uses the same fallback to 0 as the options above, so a team without an id is still
          // found by its option.
          setTeam(teams.find(({ team_id }) => (team_id ?? 0) === id));
          // The chosen uid belongs to the team before. If it stayed, no radio of the new team
          // would be checked, yet the button would open the ticket of the former team's member.
          choose(undefined);
        }}
        bgColor="var(--bar)"
        emptyListHintText="暂无可选队伍"
      />
      {members.map(({ uid, name, icon, tel }, place) => (
        <CustomRadio
          // biome-ignore lint/suspicious/noArrayIndexKey: the members of a team keep their places
          key={place}
          value={uid}
          groupValue={userId ?? 0}
          onChanged={() => uid !== null && choose(uid)}
        >
          <TeammateCard teammate={{ uid: uid ?? '--', name: name ?? '--', icon, phone: tel ?? '--' }}>
            <RadioMark />
          </TeammateCard>
        </CustomRadio>
      ))}
      <PrintButton onTap={() => openTicket(matchId, userId)} />
    </div>
  );
}

const Heading = ({ children }: { children: string }) => (
  <KtText fontSize="text" color="var(--text-soft)">
    {children}
  </KtText>
);

const PrintButton = ({ onTap }: { onTap: () => void }) => (
  <KtButton text="去补打" height={40} margin="4px 0 0" onTap={onTap} />
);

/**
 * The last check for both choices: null, undefined, 0 and negative ids open nothing.
 */
function openTicket(matchId: number, userId: number | null | undefined): void {
  if (userId && userId > 0) void KtRouter.goLiveTournamentSignInPage(matchId, { userId });
}
