import * as seeded from '../../dev/backend/match/seeded_ids.ts';
import type { Control } from '../../dev/control.ts';
import type { Path } from '../../src/navigation/routes.ts';

/** He runs a zone, helps to run a venue, plays, and is made a referee. */
export const user = '13800000001';
const [venue, zone] = [100_001, 1001];
/** He can sign up for the first, has signed in for the second, and referees the third, which is under way. */
const [open, joined, refereed] = [seeded.openPairs, seeded.duplicate, seeded.realDuplicate];

/** Brings a new world to life: a referee is wanted at several tables, and people wait to be let in. */
export async function begin(world: Control): Promise<void> {
  await world.setMatch(refereed, { referee_list: [10_001], users: 0 }); // who plays doesn't referee
  await world.goOn(refereed);
  for (const [i, why] of (['disputes', 'calls', 'is late'] as const).entries())
    await world.needReferee(refereed, i + 1, why);
  for (const circle of [venue, zone]) await world.sendRequests(circle, 3);
  await world.sendSamples(user, 'a notice', 'as usual', 3, open);
  await world.signIn(user, 'tablet');
}

export type Setting = { world: Control; home: string };

const message = (kind: Parameters<Control['sendSamples']>[1]) => async (setting: Setting) => {
  await setting.world.sendSamples(user, kind, 'as usual', 1, open);
  return (await setting.world.latestMessages())[0];
};
const members = ['南风知意', '老陈爱掼蛋'].map((name, i) => ({ uid: 10_001 + i, name, icon: String(i + 1) }));

/** What a page is told when it opens, or how to find that out. */
export const extras: { [path in Path]?: unknown | ((setting: Setting) => unknown) } = {
  '/input-vcode': { source: '1', areaCode: '86', phoneNum: user },
  '/set-new-passwd': { areaCode: '86', phoneNum: user, smsCode: '123456' },
  '/web-page': ({ home }: Setting) => ({
    url: `${home}/dist/article.html?title=十分钟学会掼蛋`,
    shareWebPageData: null,
  }),
  '/video-detail-page': 1005,
  '/information-list-page': 8,
  '/information-tag-list-page': { type: 8, tag: '官方公告' },
  '/live-tournament-details-page': { matchId: open },
  '/live-tournament-sign-up-page': open,
  '/sign-declaration-page': open,
  '/live-tournament-round-page': { matchId: refereed, teamId: 1 },
  '/sign-up-success-page': { matchId: open, members },
  '/live-tournament-sign-in-page': { matchId: joined },
  '/judge-management-page': refereed,
  '/judge-team-management-page': refereed,
  '/judge-match-management-page': refereed,
  '/judge-ranking-page': refereed,
  '/judge-broadcast-message-page': refereed,
  '/judge-abnormal-event-page': refereed,
  '/judge-screen-casting-page': refereed,
  '/judge-add-referee-page': refereed,
  '/judge-new-judge-page': refereed,
  '/submit-edit-community-page': venue,
  '/community-detail-page': venue,
  '/community-manage-member-page': venue,
  '/community-manage-page': venue,
  '/community-business-card-page': venue,
  '/community-mumber-audit-page': venue,
  '/community-add-manage-page': venue,
  '/union-detail-page': { unionId: zone },
  '/join-union-page': venue,
  '/union-manage-page': zone,
  '/union-manage-manager-page': zone,
  '/sub-community-page': zone,
  '/edit-union-page': zone,
  '/community-assets-manage-page': { unionId: zone, isFromMessageCenter: false },
  '/union-business-card-page': zone,
  '/match-create-page': { creatorId: venue, matchLevel: 3, isTest: false },
  '/match-manage-page': { creatorType: 2, creatorId: zone },
  '/match-manage-detail-page': { creatorType: 2, creatorId: zone, matchType: 2 },
  '/community-match-invitation-page': { communityId: venue, matchId: seeded.venueMatch },
  '/union-match-invitation-page': { unionId: zone, matchId: seeded.zoneMatch },
  '/match-card-bag-page': { targetId: venue, matchLevel: 3 },
  '/person-rank-detail-page': { userId: 10_001, priorityShowRealName: false },
  '/message-group-page': 1,
  '/message-detail-page': message('a notice'),
  '/match-invitation-message-page': message('an invitation to the match'),
  '/invitation-to-union-admin-page': message('an invitation to run a zone'),
  '/match-reward-distribution-page': message('prizes of a match'),
  '/join-verification-union-page': message('a request to a zone'),
  '/join-verification-community-page': message('a request to a venue'),
  '/match-record-more-list-page': [8],
  '/set-new-phone-num-page': '123456',
  '/set_new_password_page': '123456',
  '/vip-all-prerogative-page': 1,
};

/** Only other pages know what these are told: the way there, by pages that open and texts that are tapped. */
export const ways: { [path in Path]?: string[] } = {
  '/judge-settlement-page': ['/judge-abnormal-event-page', '成绩异议', '结算'],
  '/create-match-index-page': ['/community-detail-page', '/match-create-page', '非复式双人组队赛'],
  '/create-match-preview-page': ['/create-match-index-page', '发布赛事'],
  '/match-template-page': ['/create-match-index-page', '存为模板'],
  '/honor-wall-page': ['/person-rank-detail-page', '荣誉墙'],
  '/match_rank_page': ['/person-rank-detail-page', '官方赛'],
  '/match-record-team-rank-page': ['/match-record-more-list-page', '初冬双人组队赛'],
  '/match-record-detail-page': ['/match-record-team-rank-page', '南风知意'],
  '/match-record-collection-page': ['/match-record-detail-page', '收藏', '/match-record-collection-page'],
  '/vip-all-prerogative-page': ['/vip-intro-page', '/vip-all-prerogative-page'],
  '/vip-prerogative-detail-page': ['/vip-all-prerogative-page', '头像框'],
};

const board = (matchId: number) => ({ path: '/live-tournament-details-page' as const, extra: { matchId } });
/** The first round is over, and everybody has been told where to sit in the second. */
const afterRound = (matchId: number) => async (world: Control) => {
  await world.goOn(matchId);
  await world.endRound(matchId);
};

/** What pages look like at other times. */
type Moment = {
  path: Path;
  extra: unknown;
  bring(world: Control): Promise<unknown>;
  /** Once it has come. */
  shows?: string;
};
export const moments: Record<string, Moment> = {
  'seats are drawn': { ...board(seeded.realCards), bring: afterRound(seeded.realCards), shows: '入座' },
  'seats in two rooms are drawn': { ...board(seeded.twoRooms), bring: afterRound(seeded.twoRooms), shows: '入座' },
  'a round of two rooms': { ...board(seeded.twoRooms), bring: (world) => world.goOn(seeded.twoRooms) },
  'a referee who plays': {
    path: '/judge-management-page',
    extra: joined,
    bring: (world) => world.setMatch(joined, { referee_list: [10_001] }),
  },
  'a bye': {
    ...board(joined),
    shows: '本轮轮空',
    async bring(world) {
      await world.goOn(joined);
      await world.moveTeam(joined, user, 'rests');
      await world.endRound(joined);
    },
  },
};
