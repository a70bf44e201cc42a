/*
 * Shows a bag of cards in sections, one for each channel that has cards. The caller says where the
 * cards come from; the page polls that source, lets byChannel group and sort the answer, and picks
 * a heading and a row component by channel. Pulling down asks again through the same load.
 */
import type { CardBagItemData } from '../../../models/vip.ts';
import { KtAppBar } from '../../../ui/display/KtAppBar.tsx';
import { KtNoItemsFoundIndicator } from '../../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtRefreshIndicator } from '../../../ui/display/KtRefreshIndicator.tsx';
import { KtScaffold } from '../../../ui/display/KtScaffold.tsx';
import { KtTitle } from '../../../ui/display/KtTitle.tsx';
import { keyOf } from '../../../ui/keys.ts';
import { usePolled } from '../../../ui/useLoaded.ts';
import styles from './CardBag.module.css';
import { CardBagStyleEntity, OnlineCardItem, OtherCardItem, SceneCardItem } from './CardBagRows.tsx';
import { byChannel } from './card_bag.ts';

/** What the cards of a channel are called, and how they are drawn. */
const kinds: Record<number, { title: string; Item: typeof OtherCardItem }> = {
  1: { title: '线上电子资格卡', Item: OnlineCardItem },
  2: { title: '线下资格卡', Item: SceneCardItem },
};
/**
 * For channels without an entry above. Two such channels, say 3 and 4, give two sections under
 * this same heading.
 */
const otherKind = { title: '其他卡', Item: OtherCardItem };

/** The page of a card bag: a user's, or that of a venue or zone. */
export function CardBag({ title, ask }: { title: string; ask: () => Promise<CardBagItemData[]> }) {
  // Before the first answer the data counts as an empty list. The notice for an empty bag
  // therefore waits for isSettled, or it would flash up while the cards are still on their way.
  const cards = usePolled(ask, { isCalm: true, overlay: true, toast: true });
  const channels = byChannel(cards.data ?? []);
  return (
    <KtScaffold appBar={<KtAppBar title={title} />}>
      <KtRefreshIndicator onRefresh={cards.load}>
        {channels.map(([channel, group]) => {
          // This title is the section's and hides the page's title within the callback.
          const { title, Item } = kinds[channel] ?? otherKind;
          return (
            <section key={channel} className={styles.channel}>
              <KtTitle title={title} />
              {group.map((card) => (
                <Item key={keyOf(card)} card={CardBagStyleEntity.fromCardBagItemData(card)} />
              ))}
            </section>
          );
        })}
        {cards.isSettled && !channels.length && <KtNoItemsFoundIndicator />}
      </KtRefreshIndicator>
    </KtScaffold>
  );
}
