import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { QualificationType } from '../../common/enums.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { formatFacts } from './format_facts.ts';

/** What somebody agrees to who signs up for a match as it is now. */
export type Terms = ReturnType<typeof termsOf>;
export const termsOf = (match: MatchDetailsProvider) => ({ facts: formatFacts(match), cards: cardsOf(match) });

/** The cards that it takes from the user. Members from some level on needn't pay. */
function cardsOf({ qualificationType, qualificationName, qualificationNum, vipFreeLevel }: MatchDetailsProvider) {
  const isMember = Boolean(vipFreeLevel) && (read(UserInfoProvider).vipLevel ?? 0) >= vipFreeLevel!;
  if (qualificationType !== QualificationType.card || isMember) return null;
  return { title: qualificationName, num: qualificationNum ?? 1 };
}

/** What has changed, in words: not how many are in, nor that it takes less. */
export function newsSince(before: Terms, { facts, cards }: Terms): string[] {
  const isPaid = !cards || (cards.title === before.cards?.title && cards.num <= before.cards.num);
  const known = new Map(before.facts);
  return facts
    .filter(([label, value]) => (label === '报名费' ? !isPaid : label !== '参赛队数' && value !== known.get(label)))
    .map(([label, value]) => `${label}：${value}`);
}

/**
 * Until somebody is in, whoever holds a match may change it, also while others name their teams. They are told, and only
 * those who agree go on. `agreed` holds what they have read so far.
 */
export async function agreesToNews(view: StackView, match: MatchDetailsProvider, agreed: { terms: Terms }) {
  for (;;) {
    await KtWsApi.getMatchDetail(match.matchId);
    if (match.vipFreeLevel) await HttpApi.getUserInfo(view); // a membership ends without a word
    const terms = termsOf(match);
    const news = newsSince(agreed.terms, terms);
    if (!news.length) return true;
    if (!view.isOnTop) {
      KtToast.showToast('赛事信息已变化，请重新报名');
      return false;
    }
    let agrees = false;
    const onConfirm = () => {
      agrees = true;
    };
    const options = { confirmText: '继续报名', onConfirm };
    await KtCustomDialog.text(news.join('\n'), '赛事信息已变化', options).result;
    if (!agrees) return false;
    agreed.terms = terms;
  }
}
