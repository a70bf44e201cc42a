/*
 * Turns a match level and an id into a title and a wallet request, and leaves the rest to
 * `CardBag`. A level without an entry in `titles` gets the plain title.
 */
import { HttpApi } from '../../api/http_api.ts';
import { MatchWalletType } from '../../common/enums.ts';
import type { Extra } from '../../navigation/routes.ts';
import { CardBag } from '../shared/cards/CardBag.tsx';

const titles: Record<number, string> = { 2: '赛区卡包', 3: '赛馆卡包' };

/** The cards that a venue or zone holds for its matches. */
export default function MatchCardBagPage({ extra }: { extra: Extra<'/match-card-bag-page'> }) {
  const { matchLevel, targetId } = extra;
  const ask = () => HttpApi.getMatchWalletInfo(MatchWalletType.fromMatchLevel(matchLevel), targetId);
  return <CardBag title={titles[matchLevel] ?? '卡包'} ask={ask} />;
}
