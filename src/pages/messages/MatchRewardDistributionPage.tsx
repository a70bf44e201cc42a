/*
 * Lists the prizes of a tournament below the text of the message that announces them. The message
 * arrives as the page's extra, and its prop_details give one card per prize, with the row
 * component chosen by the prize's type. A message without ext or prop_details shows just its text.
 * The foot button leads on to the card bag.
 */
import type { SystemMessageData } from '../../models/messages.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { keyOf } from '../../ui/keys.ts';
import { CardBagStyleEntity, OnlineCardItem, OtherCardItem, SceneCardItem } from '../shared/cards/CardBagRows.tsx';
import styles from './MatchRewardDistributionPage.module.css';
import { MessageContent } from './MessageText.tsx';

/**
 * Types without an entry here fall back to OtherCardItem.
 */
const items: Record<number, typeof OtherCardItem> = { 1: OnlineCardItem, 2: SceneCardItem };

/** The prizes of a tournament. They lie in the card bag already. */
export default function MatchRewardDistributionPage({ extra: message }: { extra: SystemMessageData }) {
  return (
    <KtScaffold
      appBar={<KtAppBar title={message.title ?? '赛事奖励'} />}
      bottomNavigationBar={<KtFootButton text="前往查看" onTap={() => void KtRouter.goCardBagPage()} />}
    >
      <div className={styles.prizes}>
        <MessageContent message={message} />
        {message.ext?.prop_details?.map((prize) => {
          // A prize of type 2 gets SceneCardItem. One without a type looks up 0, which has no
          // entry, and so gets OtherCardItem.
          const Item = items[prize.type ?? 0] ?? OtherCardItem;
          return <Item key={keyOf(prize)} card={CardBagStyleEntity.fromPropDetail(prize)} />;
        })}
      </div>
    </KtScaffold>
  );
}
