/*
 * Sends a user sample messages to show how the app copes with them. `kinds` decides what a message
 * is about and produces it by the same functions that real events use where there are any; `looks`
 * then alters the finished message in place. `sendSamples` joins the two and relies on new
 * messages standing at the front of `world.messages`.
 */
import { MatchLevel, SystemMessageType } from '../../../src/common/enums.ts';
import type { SystemMessageData } from '../../../src/models/messages.ts';
import { invite } from '../circles/applications.ts';
import { controls as circles } from '../circles/controls.ts';
import { award } from '../match/prizes.ts';
import type { User } from '../world/accounts.ts';
import { refuse, type Sendable } from '../world/area.ts';
import { holderOf, managersOf } from '../world/circles.ts';
import { findMatch, type Match } from '../world/matches.ts';
import { sendMessage } from '../world/messages.ts';
import { byTel, playerOf } from '../world/people.ts';
import type { World } from './index.ts';

/**
 * One signature for every kind, though several ignore the match. A kind has to leave a message for
 * the user, because `sendSamples` looks for it straight afterwards.
 */
type Send = (world: World, user: User, match: Match) => void;

/**
 * Given a list, returns the function that sends a request to one of its circles.
 */
const request =
  (list: 'venues' | 'zones'): Send =>
  (world, { user_id }) => {
    // Prefers a circle that the user manages and falls back on the first in the list.
    const own = world[list].find((circle) => managersOf(circle).includes(user_id));
    // The request just sent is expected at `world.messages[0]`. The copy below is needed because a
    // look is later written into the user's message and would otherwise reach the original's `ext`
    // too.
    circles.sendRequests(world, (own ?? world[list][0]).id, 1);
    // Somebody who runs nothing gets it all the same, as if the right had been lost since.
    if (!own) sendMessage(world, user_id, structuredClone(world.messages[0]));
  };

const inviteToMatch: Send = (world, { user_id }, match) => {
  const { nick } = playerOf(world, match.creator_user_id);
  // Without a holder the match counts as an official one, and a level other than union or
  // community is called a platform match.
  sendMessage(world, user_id, {
    message_group: 2,
    message_type: SystemMessageType.matchInvitation,
    title: '参赛邀请',
    content: `“${nick}”诚邀您参加“${match.title}”，期待您的到来！`,
    ext: {
      match_id: match.id,
      match_title: match.title,
      target_title: holderOf(world, match)?.profile.title ?? '官方赛事',
      user_title: nick,
      match_level_txt: { [MatchLevel.union]: '赛区', [MatchLevel.community]: '赛馆' }[match.match_level ?? 0] ?? '平台',
    },
  });
};

/** All kinds of messages. What they tell has really happened: people ask to be let in, and prizes lie in the card bag. */
const kinds = {
  'a notice': (world, { user_id }) =>
    sendMessage(world, user_id, { title: '系统维护通知', content: '今晚23:30至24:00系统维护，期间无法进入牌桌。' }),
  'a request to a venue': request('venues'),
  'a request to a zone': request('zones'),
  'an invitation to run a zone': (world, { user_id }) =>
    invite(
      world,
      world.zones.find((zone) => !managersOf(zone).includes(user_id)) ?? refuse(-1, 'Runs all zones'),
      user_id,
    ),
  'an invitation to the match': inviteToMatch,
  'prizes of a match': (world, { user_id }, match) =>
    award(world, user_id, match.reward ? match : world.matches.find(({ reward }) => reward)!, 1),
  'of an unknown kind': (world, { user_id }) =>
    sendMessage(world, user_id, {
      message_type: 99,
      title: '牌友圈',
      content: '小鱼赞了你的牌局。',
      operator_result: 1,
    }),
} satisfies Record<string, Send>;
/**
 * `satisfies` checks the functions yet keeps the exact keys; annotating `kinds` as a record would
 * turn this type into plain string.
 */
export type Kind = keyof typeof kinds;

const long = '江苏省掼蛋运动爱好者协会南京市秦淮区夫子庙街道老年活动中心';

/** What may be odd about them. */
const looks = {
  'as usual': () => ({}),
  'without details': () => ({
    title: undefined,
    content: undefined,
    create_time: undefined,
    sender_title: undefined,
    ext: undefined,
  }),
  'very long': ({ title, ext }) => ({
    title: `${title}：关于${long}`,
    content: Array.from({ length: 30 }, (_, i) => `${i + 1}. ${long}的各位牌友，请提前十五分钟到场签到。`).join('\n'),
    ext: { ...ext, memo: long.repeat(5), ...names(long) },
  }),
} satisfies Record<string, (message: Sendable<SystemMessageData>) => Sendable<SystemMessageData>>;
export type Look = keyof typeof looks;

/**
 * Covers the names a message may carry in `ext`. Spread last there, they replace the real ones.
 */
const names = (name: string) => ({
  user_name: name,
  user_title: name,
  community_title: name,
  union_title: name,
  target_title: name,
  match_name: name,
});

export const controls = {
  samples: () => ({ kinds: Object.keys(kinds) as Kind[], looks: Object.keys(looks) as Look[] }),

  /** Sends a user so many messages of a kind. Those that are about a match take the given one. */
  sendSamples(world: World, tel: string, kind: Kind, look: Look, count: number, matchId: number) {
    const user = byTel(world, tel);
    for (let i = 0; i < count; i++) {
      // The match must exist even for kinds that make no use of it as far as the type goes. Prizes
      // move on to the first match with a reward if the given one has none.
      kinds[kind](world, user, findMatch(world, matchId)!);
      // Picks the user's newest message, the one sent a line above.
      const message = world.messages.find(({ user_id }) => user_id === user.user_id)!;
      // Undefined values are copied as well, which is how 'without details' really empties the
      // fields.
      Object.assign(message, looks[look](message));
    }
  },

  /** The latest of all, to open them as pages. */
  latestMessages: ({ messages }: World) => messages.slice(0, 10),
};
