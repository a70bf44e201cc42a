/*
 * Loads the templates of one creator at one level, groups them by game type and shows each group
 * under its title. The whole list is fetched in one request, so there are no pages to keep track
 * of. It loads again through `usePolled` and whenever a `MatchTemplateListEvent` is fired, and the
 * cards always follow from the latest `data`.
 */
import { HttpApi } from '../../api/http_api.ts';
import { MatchTemplateListEvent } from '../../common/events.ts';
import { byFormat } from '../../models/formats.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { usePolled } from '../../ui/useLoaded.ts';
import { MatchTemplateListItem } from './MatchTemplateListItem.tsx';
import styles from './MatchTemplatePage.module.css';

/** The matches that a venue or zone has put by, to begin others with. */
export default function MatchTemplatePage({ extra }: { extra: Extra<'/match-template-page'> }) {
  const { creatorId, matchLevel } = extra;
  const { data, load } = usePolled(() => HttpApi.getMatchTemplateList(creatorId, matchLevel), { isCalm: true });
  // A template can be changed or deleted from pages and cards that cannot reach `data`, so the
  // event is what tells this page to ask again.
  useKtEvent(MatchTemplateListEvent, () => void load());
  // Until the first answer `data` is missing, and then neither the hint nor a group appears. The
  // check for a length of exactly 0 keeps "not loaded yet" apart from "nothing there".
  return (
    <KtScaffold
      appBar={<KtAppBar title="赛事模板" />}
      bottomNavigationBar={
        <KtFootButton text="创建模板" onTap={() => void KtRouter.goMatchCreatePage(creatorId, matchLevel)} />
      }
    >
      <div className={styles.page}>
        {data?.length === 0 && <KtNoItemsFoundIndicator hintText="暂无数据" />}
        {byFormat(data ?? [], ({ game_type }) => game_type).map(({ title, matches }) => (
          <section key={title} className={styles.group}>
            <KtTitle title={title} titleSize={14} />
            {matches.map((template) => (
              <MatchTemplateListItem key={template.id} template={template} />
            ))}
          </section>
        ))}
      </div>
    </KtScaffold>
  );
}
