/*
 * Shows what a membership level gives as two groups of tiles, one for online play and one for the
 * rest. The list comes from the shared VipInfoProvider, so the groups are drawn again when that
 * holder changes. The level is handed down to each tile, which needs it for its icon, while the
 * two options only shape the groups. A tap on a tile opens its details, and the link in a group's
 * title opens the whole list of the level.
 */
import { isYes, MatchType, VipLevel } from '../../common/enums.ts';
import { KtRouter } from '../../navigation/router.ts';
import { useHolder } from '../../state/useHolder.ts';
import { VipInfoProvider, type VipPrerogativeItemData } from '../../state/vip.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import styles from './VipAllPrerogative.module.css';

/**
 * Both options may be left out: then there is no link to the whole list, and nothing is cut off.
 */
type Options = {
  level: number;
  /** Leads to the whole list of the level. */
  showAll?: boolean;
  /** How many are shown of each group. */
  most?: number;
};

/** What a level of membership gives, online and at the venues. */
export function VipAllPrerogative({ level, ...options }: Options) {
  const { rightsList } = useHolder(VipInfoProvider).levelOf(level);
  const online = rightsList.filter(({ sceneType }) => sceneType === MatchType.online);
  // The exact opposite of the test above, so each right lands in one group and none is lost: an
  // item without a scene counts as offline.
  const offline = rightsList.filter(({ sceneType }) => sceneType !== MatchType.online);
  return (
    <div className={styles.groups} data-scroll>
      <VipPrerogative title="线上权益" items={online} {...{ level, ...options }} />
      <VipPrerogative title="线下权益" items={offline} {...{ level, ...options }} />
    </div>
  );
}

/**
 * The title counts the whole group, not the tiles below it: with nine items and `most` at 6, six
 * are drawn and the title still says 9. Without `most`, `slice(0, undefined)` keeps them all.
 */
function VipPrerogative({
  title,
  items,
  level,
  showAll,
  most,
}: Options & { title: string; items: VipPrerogativeItemData[] }) {
  // An empty group vanishes together with its title.
  if (!items.length) return null;
  return (
    <section>
      <KtTitle
        title={title}
        titleRightSlot={<KtText color="var(--text-dim)" fontSize="small">{`（可享 ${items.length} 项权益）`}</KtText>}
        needDefaultRightSlot={showAll}
        rightText="全部"
        onTapByRight={() => void KtRouter.goVipAllPrerogativePage(level)}
      />
      <div className={styles.items}>
        {items.slice(0, most).map((item, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the same prerogative has the same place at each level
          <VipPrerogativeItem key={i} {...{ level, item }} />
        ))}
      </div>
    </section>
  );
}

/**
 * A locked right can still be tapped and leads to its details, but it is drawn in fainter colours
 * with a lock over its icon.
 */
function VipPrerogativeItem({ level, item }: { level: number; item: VipPrerogativeItemData }) {
  const { icon, title, desc, isLock, labelType, isShowVip } = item;
  // A missing `labelType` becomes 0, which has no entry in `tags`, so no tag is drawn; the same
  // goes for a number that the table doesn't know. A locked right shows no tag whatever its type.
  const tag = isLock ? undefined : tags[labelType ?? 0];
  return (
    <KtGestureDetector className={styles.item} onTap={() => void KtRouter.goVipPrerogativeDetailPage(item)}>
      <span className={`${styles.icon} ${isLock ? styles.locked : ''}`}>
        <KtImage src={icon} width={40} height={40} borderRadius={8} showLoading={false} />
        {isLock && <img src="assets/images/main/person_center/vip_intro/prerogative_icon/locked.png" alt="未解锁" />}
      </span>
      <span className={styles.title}>
        {isYes(isShowVip) && <img className={isLock ? styles.dim : ''} src={VipLevel.getVipIcon(level)} alt="" />}
        <KtText color={isLock ? 'var(--text-off)' : 'var(--text-soft)'} fontSize={13} maxLines={2} textAlign="center">
          {title ?? '--'}
        </KtText>
      </span>
      <KtText color={isLock ? 'var(--text-off)' : 'var(--text-dim)'} fontSize={11} maxLines={2} textAlign="center">
        {desc ?? '--'}
      </KtText>
      {tag && (
        <span className={styles.tag} style={{ background: `linear-gradient(to right, ${tag.colors})` }}>
          <KtText color="#fff" fontSize="tiny">
            {tag.name}
          </KtText>
        </span>
      )}
    </KtGestureDetector>
  );
}

/** What a prerogative is marked with, by its `labelType`. */
const tags: Record<number, { name: string; colors: string } | undefined> = {
  1: { name: '免费', colors: '#0c6a2f, #3b6a0c' },
  2: { name: '永久权益', colors: '#512471, #4b37b1' },
};
