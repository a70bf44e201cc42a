/*
 * Shows one button for each way of opening the match creation pages, all with the same fixed
 * creator id.
 */
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import styles from './developer.module.css';

const creatorId = 999;

/** The ways into a new match, for a creator that is none. */
export default function ParamTestEntrance() {
  const view = useView();
  // Each name is both caption and React key, and the buttons follow the order written here. The
  // functions run only on a tap, so rendering navigates nowhere.
  const ways = {
    测试创建赛区赛事: () => KtRouter.goMatchCreatePage(creatorId, 2, { isTest: true }),
    测试创建赛馆赛事: () => KtRouter.goMatchCreatePage(creatorId, 3, { isTest: true }),
    测试创建个人赛: () => KtRouter.goCreateMatchFirstPage(view, creatorId, 6, 4, 2),
  };
  return (
    <KtScaffold appBar={<KtAppBar title="参数测试" />}>
      <div className={styles.buttons}>
        {Object.entries(ways).map(([name, go]) => (
          <KtButton key={name} text={name} onTap={() => void go()} />
        ))}
      </div>
    </KtScaffold>
  );
}
