import { pick } from '../../common/language.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import styles from './NothingOpen.module.css';

/** In place of the tabs, while the server has switched on none of them. */
export function NothingOpen({ load }: { load: () => Promise<void> }) {
  const request = useUserRequest();
  return (
    <div className={styles.page}>
      <KtNoItemsFoundIndicator
        hintText={pick('暂未开放，请稍后再来', '暫未開放，請稍後再來', 'Not open yet. Please come back later.')}
      />
      <KtButton text={pick('重试', '重試', 'Retry')} width={120} onTap={() => request(load)} />
    </div>
  );
}
