/*
 * Loads the news and flattens them into one list in which a string is a heading and an object is
 * an article. The paging list draws both kinds of row from it, and a heading leads to the page of
 * its tag.
 */
import { HttpApi } from '../../api/http_api.ts';
import type { GetNewsListData } from '../../models/content.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import styles from '../shared/lists.module.css';
import { ItemViewByInformationList } from './ItemViewByInformationList.tsx';

/** All news, by tag. */
export default function InformationListPage() {
  // Grouping is part of the loading, so a refresh groups anew and a render does not.
  const news = useLoaded(async () => byTag(await HttpApi.getNewListGroupByTag()), { overlay: true, toast: true });
  return (
    <KtScaffold appBar={<KtAppBar title="资讯" />}>
      <div className={styles.content}>
        <KtPaging
          dataList={news.rows}
          onRefresh={news.load}
          itemBuilder={(row) =>
            typeof row === 'string' ? (
              <div className={styles.tag}>
                <KtTitle
                  title={row}
                  needDefaultRightSlot
                  onTapByRight={() => void KtRouter.goInformationTagListPage(row)}
                />
              </div>
            ) : (
              <ItemViewByInformationList article={row} />
            )
          }
        />
      </div>
    </KtScaffold>
  );
}

/** Each tag, in the order of its first article, followed by its articles. Those without a tag have no place here. */
function byTag(articles: GetNewsListData[]): (string | GetNewsListData)[] {
  // A Map keeps its keys in the order in which they were first set, so adding to a known tag does
  // not move it.
  const groups = new Map<string, GetNewsListData[]>();
  for (const article of articles) {
    // An empty tag is skipped like a missing one.
    if (article.tag) groups.set(article.tag, [...(groups.get(article.tag) ?? []), article]);
  }
  // Spreading the map gives pairs of tag and articles. The first level of flat opens the pairs,
  // the second the article arrays: a and c under X with b under Y become X, a, c, Y, b.
  return [...groups].flat(2);
}
