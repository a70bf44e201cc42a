/*
 * Searches for users by the text entered and adds the one picked to the match as a referee. Each
 * submitted search is stored as a new object, which serves as the key of the loader and so starts
 * the next request. The answer fills the list of cards, and a button on a card sends the request
 * to add that user. After success the page closes itself.
 */
import { useRef, useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { useFirstFrame, useView } from '../../navigation/hooks.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtSearch } from '../../ui/forms/KtSearch.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { useMatch } from '../shared/matches/useMatch.ts';
import { TeammateAction, TeammateCard } from '../shared/people/TeammateCard.tsx';
import styles from './people.module.css';

/** Finds somebody who is to help run the match. */
export default function NewRefereePage({ extra: matchId }: { extra: number }) {
  useMatch(matchId);
  const view = useView();
  const request = useUserRequest();
  /** Each search is another one, also for the same text. */
  const [search, setSearch] = useState<{ keyword: string }>();
  // Before the first search this yields undefined without a request. So found is undefined, not
  // empty, and the red text about nobody being found stays away until a search has really come
  // back with an empty list.
  const answer = useLoaded(async () => search && HttpApi.searchTeammate(search.keyword), { key: search, toast: true });
  // Until the next one has come, whoever was found before isn't who is searched for.
  const found = answer.isSettled && !answer.hasFailed ? answer.data : undefined;
  const field = useRef<HTMLInputElement & HTMLTextAreaElement>(null);
  // The field exists only after the first render, so the ref is still null before that.
  useFirstFrame(() => field.current?.focus());

  const add = (userId: number | null) => {
    // An id that is null, 0 or negative belongs to no user who could be added, so the tap does
    // nothing.
    if (!userId || userId < 0) return;
    const send = async () => {
      // The toast and the closing come after this await. If the request fails, neither happens,
      // and the page stays open with its results for another try.
      await HttpApi.addMatchReferee(matchId, userId);
      KtToast.showToast('添加成功');
      view.entry.close();
    };
    void request(send, { overlay: false });
  };
  return (
    <KtScaffold appBar={<KtAppBar title="添加裁判员" />}>
      <div className={styles.page}>
        <KtSearch ref={field} hint="请选择对方ID或手机号码" onSearch={(keyword) => setSearch({ keyword })} />
        {found?.length === 0 && (
          <KtText fontSize="small" color="var(--alert)" maxLines={2}>
            未查到任何信息，请确保用户已注册
          </KtText>
        )}
        <div className={styles.list}>
          {found?.map(({ id, mnick, micon, tel }) => (
            <div key={id}>
              <TeammateCard teammate={{ uid: id ?? '--', name: mnick ?? '--', icon: micon, phone: tel ?? '--' }}>
                <TeammateAction text="添加" onTap={() => add(id)} />
              </TeammateCard>
            </div>
          ))}
        </div>
        {!found?.length && <KtNoItemsFoundIndicator />}
      </div>
    </KtScaffold>
  );
}
