/*
 * Draws the rows of a card bag in three styles and turns cards from different sources into the one
 * shape they draw. The converters only rename fields; the rows then share a frame, a title, a
 * count and, except for online cards, a line with the deadline. Missing values are kept as null up
 * to the parts, which choose what to show in their place.
 */
import type { ReactNode } from 'react';
import { KtTimeUtil } from '../../../common/time.ts';
import type { PropDetail } from '../../../models/messages.ts';
import type { CardBagItemData } from '../../../models/vip.ts';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './CardBagRows.module.css';
import { mainMatch } from './card_bag.ts';

/** A card as its row shows it, wherever it comes from. */
export type CardBagStyleEntity = {
  image: string | null;
  title: string | null;
  count: number | null;
  /** In seconds; 0 or nothing is without an end. */
  expireTime: number | null;
  type: number | null;
};

/**
 * Just the fields that the rows need, so wallet entries of another type fit as well if they have
 * these.
 */
type InWallet = Pick<CardBagItemData, 'image' | 'title' | 'balance' | 'expire_time' | 'type'>;

const fromWallet = ({ image, title, balance, expire_time, type }: InWallet): CardBagStyleEntity => ({
  image,
  title,
  count: balance,
  expireTime: expire_time,
  type,
});

/**
 * Shares its name with the type above, which TypeScript allows since types and values live apart;
 * one import brings both.
 */
export const CardBagStyleEntity = {
  fromCardBagItemData: fromWallet,
  fromMatchWalletInfo: fromWallet,
  // Here the number is called qty. It is taken out and passed on as balance, so { qty: 3 } ends up
  // as count 3.
  fromPropDetail: ({ qty, ...prop }: PropDetail) => fromWallet({ ...prop, balance: qty }),
};

type Row = { card: CardBagStyleEntity };

/** A card for online matches. */
export const OnlineCardItem = ({ card }: Row) => (
  <Frame card={card} background="#1d2935">
    <Title card={card} />
    <Count card={card} />
  </Frame>
);

/** A card for the halls. That of a main match shines. */
export function SceneCardItem({ card }: Row) {
  // Both the background and the colour of the title hang on this.
  const isMainMatchCard = card.type === mainMatch;
  return (
    <Frame card={card} background={isMainMatchCard ? 'linear-gradient(90deg, #1d3027, #1a3446)' : '#1d2935'}>
      <WithDeadline card={card} color={isMainMatchCard ? 'var(--gold)' : undefined} />
    </Frame>
  );
}

export const OtherCardItem = ({ card }: Row) => (
  <Frame card={card} background="var(--card)">
    <WithDeadline card={card} />
  </Frame>
);

// Their parts

const Frame = ({ card, background, children }: Row & { background: string; children: ReactNode }) => (
  <div className={styles.card} style={{ background }}>
    <KtImage src={card.image} width={60} height={60} borderRadius={10} />
    {children}
  </div>
);

/**
 * An expireTime of null or 0 is falsy and reads as without limit; anything else is formatted as a
 * time. An undefined color lets Title fall back on its default.
 */
const WithDeadline = ({ card, color }: Row & { color?: string }) => (
  <div className={styles.words}>
    <Title card={card} color={color} />
    <div className={styles.line}>
      <KtText className={styles.deadline} fontSize={11.33} fontWeight={300} color="var(--text-dim)" maxLines={2}>
        截止: {card.expireTime ? KtTimeUtil.timeFormat(card.expireTime) : '无限期'}
      </KtText>
      <Count card={card} />
    </div>
  </div>
);

/**
 * Only a missing title becomes dashes; an empty one stays empty.
 */
const Title = ({ card, color = 'var(--text-soft)' }: Row & { color?: string }) => (
  <KtText className={styles.title} fontSize="text" fontWeight={500} color={color} maxLines={2}>
    {card.title ?? '--'}
  </KtText>
);

/**
 * A missing count is shown as 0.
 */
const Count = ({ card }: Row) => (
  <KtText className={styles.count} fontSize="small" color="var(--text-soft)">
    x {card.count ?? 0}
  </KtText>
);
