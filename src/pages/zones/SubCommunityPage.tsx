/*
 * Lists the venues of a zone, each leading to its own page. They come in a single answer: the
 * query ignores page numbers, and loading further pages by itself is switched off. The list is
 * also given SubCommunityListEvent to follow.
 */
import { HttpApi } from '../../api/http_api.ts';
import { SubCommunityListEvent } from '../../common/events.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { CommunityShowItemLayout } from '../shared/circles/CommunityShowItemLayout.tsx';
import styles from './SubCommunityPage.module.css';

/** The venues of a zone. */
export default function SubCommunityPage({ extra: unionId }: { extra: number }) {
  // A venue without an id is still shown but can't be tapped, as there would be no page to open. A
  // missing title is drawn as empty text, and a missing match count as 0.
  return (
    <KtScaffold appBar={<KtAppBar title="旗下赛馆" />}>
      <KtListView
        follows={SubCommunityListEvent}
        query={() => HttpApi.getUnionMemberList(unionId)}
        autoPageLoad={false}
        innerPaddingTop={16.67}
        itemBuilder={({ _id: id, title, image, background, ...venue }) => (
          <div className={styles.venue}>
            <CommunityShowItemLayout
              {...{ image, background, id }}
              title={title ?? ''}
              memberCount={venue.member_count}
              maxMemberNumLimit={venue.max_member_num_limit}
              matchCount={{ title: '开赛中', value: venue.match_count ?? 0 }}
              showArrow
              onTap={id === null ? undefined : () => KtRouter.goCommunityDetailPage(id)}
            />
          </div>
        )}
      />
    </KtScaffold>
  );
}
