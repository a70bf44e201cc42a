/*
 * Pages through the news that carries one tag. The tag from the route's extra is both the title of
 * the bar and the filter of each query, and the type from the same extra goes along as the first
 * argument. The list view asks by page number and page size, and each article it gets becomes a
 * row.
 */
import { HttpApi } from '../../api/http_api.ts';
import type { InformationType } from '../../common/enums.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import styles from '../shared/lists.module.css';
import { ItemViewByInformationList } from './ItemViewByInformationList.tsx';

/** The news of one tag. */
export default function InformationTagListPage({
  extra: { type, tag },
}: {
  extra: Extra<'/information-tag-list-page'>;
}) {
  return (
    <KtScaffold appBar={<KtAppBar title={tag} />}>
      <div className={styles.content}>
        <KtListView
          query={(page, pageSize) => HttpApi.getNewsList(type as InformationType, page, pageSize, { tag })}
          itemBuilder={(article) => <ItemViewByInformationList article={article} />}
          innerPaddingTop={10}
        />
      </div>
    </KtScaffold>
  );
}
