/*
 * Lets the user pick one teammate, either through a typed search or from the list of frequent
 * companions. Both ways end in choose, which reports the person and closes the dialog. The typed
 * way goes through add, which waits for the search and checks the proof of the name; the list has
 * made that check in its own rows.
 */
import { HttpApi } from '../../api/http_api.ts';
import { RealAuth } from '../../common/enums.ts';
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { TitleBar } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtDialog } from '../../ui/dialogs/KtDialog.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { errorMessage, userRequest, useUserRequest } from '../../ui/feedback/request.ts';
import { KtCheckBox } from '../../ui/forms/KtCheckBox.tsx';
import { KtTextField } from '../../ui/forms/KtTextField.tsx';
import { useTypedSearch } from '../../ui/forms/useTypedSearch.ts';
import { TeammateCard } from '../shared/people/TeammateCard.tsx';
import { FrequentContacts } from './FrequentContacts.tsx';
import styles from './KtAddTeammateDialog.module.css';
import { notVerified, toTeammate } from './teammates.ts';

type Options = { match: MatchDetailsProvider; onSelected: (teammate: SingUpTeammateInfo) => void };

/** Finds a teammate for a match, by user id or phone number or among those of before. */
export const KtAddTeammateDialog = {
  show(options: Options): void {
    stack.push({ kind: 'dialog', content: <AddTeammate {...options} /> });
  },
};

function AddTeammate({ match, onSelected }: Options) {
  const view = useView();
  const request = useUserRequest();
  const player = useTypedSearch(
    async (keyword): Promise<SingUpTeammateInfo | undefined> => {
      // Only the first hit counts, and an empty answer gives undefined, which add treats as nobody
      // found. The real_auth of the user travels along so that isUnproved can judge without a
      // further request.
      const [user] = await HttpApi.searchTeammate(keyword);
      return user && { ...toTeammate(match, user.id, user), realAuth: user.real_auth };
    },
    { delay: 1200 },
  );
  const choose = (teammate: SingUpTeammateInfo) => {
    onSelected(teammate);
    view.entry.close();
  };
  // Falsy as long as nobody is found or the match does not ask for proved names. It is a function
  // because add needs the answer again after a fresh lookup.
  const isUnproved = () => match.needRealAuth && player.found && player.found.realAuth !== RealAuth.proved;
  const add = async () => {
    // Confirming may come while a search is still under way; waiting here keeps add from judging
    // an older result.
    await player.settle();
    // Whoever heard so beside the captain may have proved the name by now.
    if (isUnproved()) await player.lookUp();
    // Both waits above leave time to close the dialog or to type on. In either case nothing is
    // chosen, since the person found may no longer be the one meant.
    if (!view.mounted || !player.isSettled) return;
    // Read after the waits, so it is the result of the last lookup. With nobody found the toast is
    // made from the failure of the search, with the request for a correct id or number passed
    // along.
    const { found } = player;
    if (!found) KtToast.showToast(errorMessage(player.failure, '请先输入正确的参赛者ID或者手机号码'));
    else if (isUnproved()) KtToast.showToast(notVerified);
    else choose(found);
  };
  return (
    <KtDialog
      backgroundColor="var(--card)"
      borderRadius={6.67}
      padding={0}
      titleText="添加参赛同伴"
      titleSlot={<TitleBar title="添加参赛同伴" onClose={() => view.entry.close()} />}
      showCancelButton={false}
      confirmText="添加"
      onConfirm={() => void request(add)}
    >
      <div className={styles.content}>
        <KtText fontSize="small" color="var(--text-dim)">
          输入参赛者ID或者手机号码
        </KtText>
        <KtTextField
          hint="请输入参赛者ID或者手机号码"
          bgColor="var(--bar)"
          minHeight={36}
          textInputAction="search"
          onTextChange={player.type}
          onSubmit={() => void (player.text && userRequest(view, player.lookUp))}
        />
        {player.found && (
          <TeammateCard teammate={player.found}>
            <KtCheckBox value />
          </TeammateCard>
        )}
        <FrequentContacts match={match} onChoose={(item) => choose(toTeammate(match, item.teammate_user_id, item))} />
      </div>
    </KtDialog>
  );
}
