import { HttpApi } from '../../api/http_api.ts';
import { CardBag } from '../shared/cards/CardBag.tsx';

/** The cards that the user holds: they open matches. */
export default function CardBagPage() {
  return <CardBag title="卡包" ask={() => HttpApi.getWalletInfo(0)} />;
}
