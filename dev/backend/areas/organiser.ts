/*
 * Lets people create, change and delete matches and templates, invite members and see the cards
 * that can pay. Requests about a venue or zone pass through `managed`, which finds the holder and
 * checks that the user runs it; those about an existing match or template go through
 * `managedMatch` or `managedTemplate`. Changes are made before anybody is informed, and matches
 * are returned as `matchRecord` shows them to the user. Templates live in `world.templates`, the
 * newest first.
 */
import { MatchLevel, MatchWalletType, SystemMessageType } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import { matchesOf } from '../circles/records.ts';
import { bringPeople } from '../match/invitations.ts';
import { matchRecord } from '../match/lists.ts';
import { callOff, matchOf } from '../match/opening.ts';
import { change, checkOrganiser, managedMatch, publish, readForm } from '../match/publishing.ts';
import { signedIn, type User } from '../world/accounts.ts';
import { type Answers, type Caller, refuse } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { usableCards } from '../world/cards.ts';
import { checkManager, holderOf, peopleOf, roleIn, type Venue, type Zone } from '../world/circles.ts';
import type { Match } from '../world/matches.ts';
import { inform, sendMessage, usersAmong } from '../world/messages.ts';
import { page } from '../world/paging.ts';
import type { World } from './index.ts';

/** A match that was put by, to begin others with. */
type Template = ReturnType<typeof readForm> & { id: number; create_time: number; creator_user_id: number };
type TemplateForm = Parameters<typeof readForm>[0];

export const seed = () => ({
  /** Of those that people make: the first ones have numbers of their own. */
  lastMatchId: 50_000,
  templates: [] as Template[],
  lastTemplateId: 0,
});

export const answers = {
  createMatch(world, request) {
    const user = signedIn(world, request);
    const match = publish(world, user, request.input);
    inform(world, user.user_id, [peopleOf(world, holderOf(world, match))]);
    return matchRecord(world, match.id, user);
  },
  // The match is looked up after `change`, so the news carries the new title. Players get that
  // text, while the people of the venue or zone are passed without one.
  editMatch(world, request) {
    const user = signedIn(world, request);
    const { match_id, ...form } = request.input;
    change(world, user, match_id, form);
    const { match, course } = matchOf(world, match_id);
    const players = course.teams.flatMap(({ uids }) => uids);
    const news = { message_group: 2, title: '赛事变更', content: `赛事[${match.title}]的信息已更新，请留意。` };
    inform(world, user.user_id, [players, news], [peopleOf(world, holderOf(world, match))]);
    return matchRecord(world, match_id, user);
  },
  // What happens depends on the state: a waiting match is called off, one that is over stays
  // stored with `status` 0, and one in between is refused. `managedMatch` comes first, so the
  // user's right to it is checked before the state matters.
  deleteMatch(world, request) {
    const user = signedIn(world, request);
    const match = managedMatch(world, user, request.input.match_id);
    const { state } = matchOf(world, match.id).course;
    if (state === MatchState.waiting) callOff(world, match, user.user_id);
    else if (state !== MatchState.over) refuse(-1, '赛事正在进行，不能删除');
    else {
      match.status = 0;
      inform(world, user.user_id, [peopleOf(world, holderOf(world, match))]);
    }
    return null;
  },
  getMatchManagementList(world, request) {
    const { user, holder } = managed(world, request);
    const matches = matchesOf(world, holder).filter(({ match_type }) => match_type === request.input.match_type);
    return { list: page(matches, request.input).map(({ id }) => matchRecord(world, id, user)) };
  },

  // The counter goes up before it is used, so the first template gets id 1.
  createMatchTemplate(world, request) {
    const user = signedIn(world, request);
    const template = { ...readTemplate(world, user, request.input), id: ++world.lastTemplateId };
    world.templates.unshift(template);
    return template;
  },
  // `match_id` holds the id of a template here. The user's right is checked twice, for the old
  // template and for the new form, since the form may name another holder. The new one takes the
  // old id and place in the list, but its creator and `create_time` are set afresh.
  editMatchTemplate(world, request) {
    const user = signedIn(world, request);
    const { match_id, ...form } = request.input;
    const old = managedTemplate(world, user, match_id);
    const template = { ...readTemplate(world, user, form), id: old.id };
    world.templates = world.templates.map((other) => (other === old ? template : other));
    return template;
  },
  deleteMatchTemplate(world, request) {
    const template = managedTemplate(world, signedIn(world, request), request.input.match_id);
    world.templates = world.templates.filter((other) => other !== template);
    return null;
  },
  // Holders are compared by identity, so this relies on `holderOf` giving the same object for the
  // same venue or zone.
  getMatchTemplateList(world, request) {
    const { holder } = managed(world, request);
    return { list: world.templates.filter((template) => holderOf(world, template) === holder) };
  },

  inviteUser(world, request) {
    const user = signedIn(world, request);
    const match = managedMatch(world, user, request.input.match_id);
    const holder = holderOf(world, match) ?? refuse(-1, '该赛事不能邀请成员');
    const uids = request.input.target_ids.split(',').map(Number);
    // All or nothing: a single uid without a role in the venue or zone refuses the request before
    // any message is sent. Afterwards `usersAmong` narrows down who gets a message, while
    // `bringPeople` gets the full list.
    if (!uids.every((uid) => roleIn(world, holder, uid))) refuse(-1, '该用户已不是成员');
    for (const uid of usersAmong(world, uids)) invite(world, match, holder, user, uid);
    bringPeople(world, match, uids);
    return null;
  },

  // A card fits when its `use_channel` equals the `match_type`. The request calls the level
  // `creator_type`, so the input is rebuilt under the names that `managed` reads.
  getPropList(world, request) {
    const { match_type, creator_type: match_level, creator_id } = request.input;
    if (match_level === MatchLevel.personal) return []; // nobody pays for playing with friends
    const { holder } = managed(world, { ...request, input: { match_level, creator_id } });
    return usableCards(world, holder)
      .filter(({ use_channel }) => use_channel === match_type)
      .map(({ id, title, image }) => ({ _id: id, title, image, propListItemDatumId: id }));
  },
  getMatchWalletInfo(world, request) {
    const { target_id: creator_id, wallet_type } = request.input;
    const match_level = wallet_type === MatchWalletType.union ? MatchLevel.union : MatchLevel.community;
    // The form of a personal match asks, too, in the user's name.
    if (signedIn(world, request).user_id === creator_id) return [];
    // The user's own id has to be dealt with before this, as `managed` refuses whoever doesn't run
    // the venue or zone that is asked for.
    const { holder } = managed(world, { ...request, input: { match_level, creator_id } });
    return usableCards(world, holder).map((card) => ({ ...card, creator_id, creator_type: match_level }));
  },
} satisfies Partial<Answers>;

/** Who asks, and the venue or zone that they run. */
function managed(world: World, request: Caller & { input: Pick<Match, 'match_level' | 'creator_id'> }) {
  const user = signedIn(world, request);
  const holder = holderOf(world, request.input) ?? refuse(-1, '赛馆或赛区不存在');
  checkManager(holder, user.user_id);
  return { user, holder };
}

/** A template has neither hours nor a password. */
function readTemplate(world: World, user: User, form: TemplateForm) {
  // The named fields are taken out just to keep them from `rules`, which is all that gets checked
  // and stored.
  const { start_time, entry_time, entry_deadline, sign_start_time, sign_end_time, join_password, ...rules } =
    readForm(form);
  checkOrganiser(world, user, rules);
  return { ...rules, creator_user_id: user.user_id, create_time: Math.trunc(now(world) / 1000) };
}

/**
 * Checks the user against the stored template, not against what the request says about it.
 */
function managedTemplate(world: World, user: User, id: number): Template {
  const template = world.templates.find((one) => one.id === id) ?? refuse(-1, '模板不存在');
  checkOrganiser(world, user, template);
  return template;
}

/**
 * The text and `ext` take the title as it is now, so a later `editMatch` doesn't rename the match
 * in invitations already sent.
 */
function invite(world: World, match: Match, holder: Venue | Zone, { mnick }: User, uid: number): void {
  const { id: match_id, title: match_title, match_level, creator_id, address, start_time } = match;
  const kind = match_level === MatchLevel.union ? '赛区' : '赛馆';
  sendMessage(world, uid, {
    message_group: 2,
    message_type: SystemMessageType.matchInvitation,
    title: '参赛邀请',
    content: `“${mnick}”诚邀您参加${kind}[${holder.profile.title}]的赛事《${match_title}》，期待您的到来！`,
    ext: {
      match_id,
      match_title,
      match_level,
      creator_id,
      address,
      start_time,
      target_title: holder.profile.title,
      user_title: mnick,
      match_level_txt: kind,
    },
  });
}
