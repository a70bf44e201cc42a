import { SystemMessageType, TeamState } from '../../../src/common/enums.ts';
import type { World } from '../areas/index.ts';
import { type Card, firstCards } from '../world/cards.ts';
import type { Course } from '../world/course.ts';
import { gainByMatch } from '../world/experience.ts';
import { findMatch, type Match } from '../world/matches.ts';
import { sendMessage } from '../world/messages.ts';
import { findUser } from '../world/people.ts';
import { rank } from './ranking.ts';

/**
 * Everybody who has played gains experience. The cards that a match has as prizes go into the bags of the winners, who hear
 * of it. Cups are handed over there.
 */
export function sendPrizes(world: World, course: Course): void {
  const match = findMatch(world, course.matchId)!;
  for (const { team, rank: place } of rank(match, course)) {
    if (team.out?.state === TeamState.gaveUp) continue;
    for (const uid of team.uids) {
      gainByMatch(world, match, uid);
      award(world, uid, match, place);
    }
  }
}

export function award(world: World, uid: number, match: Match, place: number): void {
  const user = findUser(world, uid);
  const tier = match.reward?.find(({ rank_from, rank_to }) => rank_from! <= place && place <= rank_to!);
  const prizes = tier?.reward_data?.flatMap(({ id, num }) => {
    const card = firstCards().find((one) => one.id === id);
    return card ? { ...card, balance: num ?? 1 } : [];
  });
  if (!user || !prizes?.length) return;
  for (const prize of prizes) {
    const held = user.cards.find(({ id }) => id === prize.id);
    if (held) held.balance += prize.balance;
    else user.cards.push(prize);
  }
  sendMessage(world, uid, {
    message_group: 2,
    message_type: SystemMessageType.matchRewardDistribution,
    title: '赛事奖励',
    content: `恭喜您在“${match.title}”赛事中荣获第${place}名！您的奖励已放入卡包，请注意查收。`,
    ext: { match_id: match.id, match_name: match.title, rank: place, prop_details: prizes.map(toPropDetail) },
  });
}

/** Its row in the message is that of its channel. */
const toPropDetail = ({ title, image, balance: qty, expire_time, use_channel }: Card) => ({
  title,
  image,
  qty,
  expire_time,
  type: use_channel,
  use_channel,
});
