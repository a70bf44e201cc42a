/*
 * Lists the tasks that bring experience, each with a button that leads to where it can be done.
 * The list is polled, so a task may turn from open to done while the page is in view. The page
 * only draws what comes back; where a button leads is decided in `VipPointsType` by the task's
 * type.
 */
import { HttpApi } from '../../api/http_api.ts';
import type { TaskList } from '../../models/vip.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { usePolled } from '../../ui/useLoaded.ts';
import { MembershipPage } from './MembershipPage.tsx';
import styles from './VipGainExperiencePointsPage.module.css';
import { openTask, VipPointsType } from './vip_points_type.ts';

/** What one can do for more experience. */
export default function VipGainExperiencePointsPage() {
  const { data } = usePolled(HttpApi.getVipExpConfigList, { isCalm: true, overlay: true, toast: true });
  // Until the first answer there is no data. The empty list then leaves only the frame of the
  // page, without the heading.
  const tasks = data?.task_list ?? [];
  return (
    <MembershipPage title="获取经验值">
      {tasks.length > 0 && (
        <div className={styles.page}>
          <KtTitle title="如何获取经验值" />
          <div className={styles.tasks}>
            {tasks.map(
              (task, i) =>
                // biome-ignore lint/suspicious/noArrayIndexKey: the tasks keep their places
                task.type !== VipPointsType.hidden && <UpgradeTypeItemView key={i} task={task} />,
            )}
          </div>
        </div>
      )}
    </MembershipPage>
  );
}

/**
 * One task with its button. Both the look of the button and whether it reacts hang on the status
 * alone.
 */
function UpgradeTypeItemView({ task: { image, title, desc, type, status } }: { task: TaskList }) {
  // Whatever isn't `openTask` counts as done: the button turns grey and gets no `onTap`.
  const isOpen = status === openTask;
  return (
    <div className={styles.task}>
      <KtImage src={image} width={40} height={40} borderRadius={8} showLoading={false} />
      <div className={styles.words}>
        <KtText color="var(--text)" fontSize={15}>
          {title ?? '--'}
        </KtText>
        <KtText color="var(--text-dim)" fontSize="small" maxLines={3}>
          {desc ?? '--'}
        </KtText>
      </div>
      <KtButton
        text={isOpen ? '去完成' : '已完成'}
        textColor={isOpen ? '#000' : 'var(--text-dim)'}
        textSize={13}
        bgColor={isOpen ? undefined : '#2a3037'}
        width={72}
        height={28}
        onTap={isOpen ? () => VipPointsType.routerHookCallback(type) : undefined}
      />
    </div>
  );
}
