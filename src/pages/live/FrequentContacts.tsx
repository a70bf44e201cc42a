/*
 * Shows the list from HttpApi.getTeammateList and hands the tapped person to onChoose. The check
 * for a proved name happens per row, so onChoose is not called for somebody the match would refuse
 * on that ground. What becomes of the choice is left to the caller.
 */
import { HttpApi } from '../../api/http_api.ts';
import { RealAuth } from '../../common/enums.ts';
import { TeammateManagementEvent } from '../../common/events.ts';
import type { TeammateListItemData } from '../../models/users.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useKeyboardHeight } from '../../ui/keyboard.ts';
import { TeammateAction, TeammateCard } from '../shared/people/TeammateCard.tsx';
import styles from './FrequentContacts.module.css';
import { notVerified, toTeammate } from './teammates.ts';

type Options = { match: MatchDetailsProvider; onChoose: (teammate: TeammateListItemData) => void };

/** With whom the user often plays: one tap picks a teammate. */
export function FrequentContacts({ match, onChoose }: Options) {
  // A keyboard height above 0 counts as typing and adds a class to the box, so the styles can lay
  // the list out differently meanwhile.
  const isTyping = useKeyboardHeight() > 0;
  return (
    <div className={`${styles.box} ${isTyping ? styles.isTyping : ''}`}>
      <KtText fontSize="small" color="var(--text-dim)" margin="0 0 8px">
        常用参赛同伴
      </KtText>
      <KtListView
        follows={TeammateManagementEvent}
        query={HttpApi.getTeammateList}
        itemBuilder={(item) => <ItemViewByFrequentContacts {...{ match, item, onChoose }} />}
      />
    </div>
  );
}

function ItemViewByFrequentContacts({ match, item, onChoose }: Options & { item: TeammateListItemData }) {
  // The real name needs both the switch of the match and a value; otherwise the nickname steps in.
  // With the switch on and an empty mname, mnick is shown.
  const name = (match.isShowRealName && item.mname) || item.mnick || '';
  // The name is written after the spread, so it replaces whatever name toTeammate supplied. An
  // unproved person gets a greyed action that merely explains itself with a toast.
  return (
    <div className={styles.row}>
      <TeammateCard teammate={{ ...toTeammate(match, item.teammate_user_id, item), name }}>
        {match.needRealAuth && item.real_auth !== RealAuth.proved ? (
          <TeammateAction text="未实名" color="var(--text-dim)" onTap={() => KtToast.showToast(notVerified)} />
        ) : (
          <TeammateAction text="选择" onTap={() => onChoose(item)} />
        )}
      </TeammateCard>
    </div>
  );
}
