/*
 * Answers requests about a user's teammates, log of played matches, collected deals and notes on
 * other players. Log answers run inside `withPast`, find the played matches and turn matches or
 * deals into the entries the app shows. Collected deals are stored as bare numbers per user and
 * looked up again when they are listed. Collections and notes live in the world under the user's
 * id, whereas teammates sit on the user object.
 */
import { ranking } from '../match/lists.ts';
import { withPast } from '../match/past.ts';
import { dealRecord, findDeals, findPlayed, logEntry, logOf, roundRecords } from '../match/records.ts';
import { contactOf, signedIn } from '../world/accounts.ts';
import type { Answers } from '../world/area.ts';
import { refuse } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { hallPage, page } from '../world/paging.ts';
import { findPerson, firstPerson, playerOf } from '../world/people.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';

/**
 * Just one user starts out with notes; for others the list is made when they write their first.
 */
export const seed = () => ({
  /** When this world began: the log reaches back to the days before. */
  began: Date.now(),
  hasPast: true,
  /** The deals that users have collected, by their numbers. */
  collectedDeals: {} as Record<number, number[]>,
  notes: Object.fromEntries([[10_001, firstNotes()]]) as Record<number, Note[]>,
});

/** What a user has written about another one. */
type Note = { uid: number; text?: string };

export const answers = {
  addTeammate(world, request) {
    const user = signedIn(world, request);
    // Takes several ids in one text, such as '5,6'. Each new one goes to the front, so the list
    // then begins with 6, 5.
    for (const id of request.input.teammate_user_id.split(',').map(Number)) {
      const isKnown = user.teammates.some(({ userId }) => userId === id);
      if (id === user.user_id) return refuse(-1, '不能添加自己');
      if (!findPerson(world, id)) return refuse(-1, '用户不存在');
      // Somebody already in the list keeps the place and the date from before.
      if (!isKnown) user.teammates.unshift({ userId: id, since: new Date(now(world)).toISOString() });
    }
    return null;
  },

  delTeammate(world, request) {
    const user = signedIn(world, request);
    user.teammates = user.teammates.filter(({ userId }) => userId !== request.input.teammate_user_id);
    return null;
  },

  getTeammateList(world, request) {
    const user = signedIn(world, request);
    // Teammates whom nobody can be found for are dropped before paging, so they leave no gaps in a
    // page.
    const teammates = user.teammates.flatMap(({ userId, since }) => {
      const teammate = findPerson(world, userId);
      if (!teammate) return [];
      // The ids stand after the spread and so win over fields of the same name in the contact.
      return [{ ...contactOf(teammate, user), id: String(userId), teammate_user_id: userId, create_time: since }];
    });
    return { list: page(teammates, request.input) };
  },
} satisfies Partial<Answers>;

export const hallAnswers = {
  getAllHandRecordsV2: (world, { user_id }) =>
    withPast(world, () => ({ records: logOf(world, user_id).map((played) => logEntry(played, user_id)) })),

  getMatchlogRecordsV2: (world, { user_id }, { game_type, pageno, pagesize }) =>
    withPast(world, () => {
      // The wanted types arrive as one text: '1,3' becomes the numbers 1 and 3.
      const gameTypes = game_type.split(',').map(Number);
      // Filtering comes before paging; the other way round, pages would come out short.
      const all = logOf(world, user_id).filter(({ match }) => gameTypes.includes(match.game_type));
      const shown = hallPage(all, { pageno, pagesize });
      return { records: shown.map((played) => logEntry(played, user_id)) };
    }),

  getMatchlogRank: (world, { user_id }, { matchid, starttime, pageno, pagesize }) =>
    withPast(world, () => {
      const all = ranking(world, playedMatch(world, matchid, starttime));
      // The user's row is searched for in the whole ranking, so it is found even when it lies on
      // another page. Entries without groups are passed over, and no row at all gives an empty
      // object.
      const own = all.find(({ groups }) => groups?.some(({ uid }) => uid === user_id));
      return { my_rank: own ?? {}, rankings: hallPage(all, { pageno, pagesize }) };
    }),

  getMatchHandRecordsV2: (world, { user_id }, { matchid, starttime, teamid }) =>
    withPast(world, () => {
      const played = playedMatch(world, matchid, starttime);
      return { records: roundRecords(world, played, teamid, collectedBy(world, user_id)) };
    }),

  getHandRecords: (world, { user_id }, { pageno, pagesize }) =>
    withPast(world, () => {
      // Flattens matches, rounds and deals into one list of the deals that have a record and in
      // which the user had a seat. Rounds count from 1.
      const own = logOf(world, user_id).flatMap((played) =>
        played.rounds.flatMap(({ deals }, i) =>
          deals
            .filter(({ seats, record }) => record && seats.includes(user_id))
            .map((deal) => ({ played, deal, round: i + 1 })),
        ),
      );
      const shown = hallPage(own, { pageno, pagesize });
      // `played` is split off because `dealRecord` takes it apart from the deal and its round. The
      // collected numbers are left empty here, unlike in the list of collected deals.
      return { records: shown.map(({ played, ...deal }) => dealRecord(world, played, deal, [])) };
    }),

  getMatchCollectRecords: (world, { user_id }) =>
    withPast(world, () => {
      const collected = collectedBy(world, user_id);
      // Deals come back grouped by match, so one heading entry stands over all the hands collected
      // from it.
      const records = findDeals(world, collected).map(({ played, deals }) => ({
        conf: logEntry(played, user_id),
        hands: deals.map((deal) => dealRecord(world, played, deal, collected)),
      }));
      return { records };
    }),

  collectMatchRecord: (world, { user_id }, { id }) =>
    withPast(world, () => {
      const [found] = findDeals(world, [id]);
      // A number that leads to no deal makes the whole chain undefined and is refused just like a
      // deal of other players.
      if (!found?.deals[0].deal.seats.includes(user_id)) refuse(-1, '只能收藏自己参加的牌局');
      // The set keeps numbers unique: collecting 7 when 4 and 7 are there leaves 4 and 7.
      world.collectedDeals[user_id] = [...new Set([...collectedBy(world, user_id), id])];
      return {};
    }),

  cancelCollectMatchRecord(world, { user_id }, { id }) {
    // Taking out a number that isn't collected changes nothing and is no error.
    world.collectedDeals[user_id] = collectedBy(world, user_id).filter((other) => other !== id);
    return {};
  },

  getRemarkList(world, { user_id }) {
    const logs = (world.notes[user_id] ?? []).map(({ uid, text }) => {
      const { nick, icon } = playerOf(world, uid);
      return { dstuid: uid, remark: text, mnick: nick, micon: icon };
    });
    return { logs };
  },

  modifyRemark(world, { user_id }, { dstuid, remark }) {
    // The same rule as for honours in the rankings: an id below `firstPerson` must be a user's.
    if (!world.users.some((user) => user.user_id === dstuid) && dstuid < firstPerson) refuse(-1, '用户不存在');
    world.notes[user_id] ??= [];
    // There is one note per person, so writing again replaces the text and keeps its place in the
    // list.
    const known = world.notes[user_id].find(({ uid }) => uid === dstuid);
    if (known) known.text = remark;
    else world.notes[user_id].push({ uid: dstuid, text: remark });
    return {};
  },
} satisfies Partial<HallAnswers>;

export const controls = {
  hasPast: (world: World) => world.hasPast,
  /** Without a past, logs hold only what is played from now on, and the first one opens at once. */
  setPast(world: World, hasPast: boolean) {
    world.hasPast = hasPast;
  },
};

/**
 * The empty list for a user without a collection isn't stored in the world. Callers therefore
 * assign a new list and don't push to this one.
 */
const collectedBy = (world: World, uid: number): number[] => world.collectedDeals[uid] ?? [];

/**
 * The start is needed beside the id to find the match in the log.
 */
const playedMatch = (world: World, id: number, start: number) =>
  findPlayed(world, id, start) ?? refuse(-1, '赛事记录不存在');

/** Enough for several screens. One player has no note any more. */
function firstNotes(): Note[] {
  const texts = [
    '爱留炸弹，最后才出',
    '搭档默契，下次再约',
    '出牌快，别催',
    '喜欢先出小对子',
    '周三周五晚上有空，微信里说一声就来，最好提前两天约，车位在楼下右手边',
    '记牌很准',
  ];
  // The first three notes are about 10002 to 10004, the others about every seventh person from
  // `firstPerson` + 21 to + 168. The sixth has no text, so the last of the texts first turns up in
  // the twelfth, where i is 11 and 11 % 6 is 5.
  return Array.from({ length: 25 }, (_, i) => ({
    uid: i < 3 ? 10_002 + i : firstPerson + i * 7,
    text: i === 5 ? undefined : texts[i % texts.length],
  }));
}
