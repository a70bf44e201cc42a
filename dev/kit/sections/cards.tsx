/*
 * Draws the rows of the card bag from two made-up cards, each variation spreading `card` and
 * overriding a few fields.
 */
import { OnlineCardItem, OtherCardItem, SceneCardItem } from '../../../src/pages/shared/cards/CardBagRows.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

const card = { image: 'assets/images/common/icon_scene_coupon.png', title: '资格卡', count: 3, expireTime: 0, type: 1 };
/**
 * Every field is null, to show what a row makes of a card about which nothing is known.
 */
const unknown = { image: null, title: null, count: null, expireTime: null, type: null };

export default () => (
  <Case name="OnlineCardItem, SceneCardItem, also for a main match, OtherCardItem">
    <OnlineCardItem card={card} />
    <OnlineCardItem card={{ ...card, title: long(), count: 12_345 }} />
    <SceneCardItem card={card} />
    <SceneCardItem card={{ ...card, title: long(), count: 12_345, type: 5, expireTime: 1_924_963_199 }} />
    <OtherCardItem card={unknown} />
  </Case>
);
