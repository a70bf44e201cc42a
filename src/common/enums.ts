/**
 * The small closed vocabularies that the server, the local store and the pages share. Models and pages hold the bare
 * codes; the look-ups give each code its name, and have an answer for codes that they don't know.
 */
export type Code = number | null | undefined;
type CodeOf<T> = Extract<T[keyof T], number | string>;

/** What can be switched on, in a match, for a user or in the app. */
export const Switch = { off: 1, on: 2 } as const;
export const isOn = (code: Code): boolean => code === Switch.on;
export const isOff = (code: Code): boolean => code === Switch.off;
/** What the server answers to a question: whether somebody has signed up, whether something is locked. */
export const isYes = (code: Code): boolean => code === 1;

/** The four seats of a live table. A seat code is side * 10000 + table; from 5001 on the table is in the closed room. */
export const DirectionType = {
  east: 1,
  south: 2,
  west: 3,
  north: 4,

  getText: (direction: Code) => ['东', '南', '西', '北'][(direction ?? 0) - 1] ?? '--',
  /** The table's number as people see it: the same in both rooms. */
  getSeatNum: (seatCode: Code) => remainder(seatCode, 5000),
  getSeatSide(seatCode: Code): DirectionType {
    const side = Math.trunc((seatCode ?? 0) / 10000);
    return side === 2 || side === 3 || side === 4 ? side : DirectionType.east;
  },
  /** The seat as the signs in the hall name it. */
  getSeatName: (seatCode: Code, gameType: Code) =>
    seatName(DirectionType.getText(DirectionType.getSeatSide(seatCode)), DirectionType.getSeatNum(seatCode), gameType),
  /** Of the two rooms in which teams of four play. Other matches have only one, without a name. */
  getRoomName: (seatCode: Code, gameType: Code) =>
    GameType.isTeamOfFour(gameType) ? (DirectionType.isOpenRoom(seatCode) ? '开室' : '闭室') : '',
  isOpenRoom: (seatCode: Code) => remainder(seatCode, 10000) <= 5000,
  /** The place in a list that names the pair East and West before South and North. */
  getDirectionOrder: (direction: Code) => ({ 1: 0, 3: 1, 2: 2, 4: 3 })[direction ?? 0] ?? 9999,
} as const;
export type DirectionType = 1 | 2 | 3 | 4;

const remainder = (seatCode: Code, divisor: number) => (((seatCode ?? 0) % divisor) + divisor) % divisor;

/** Where two rooms play the same cards, directions are areas of the hall. */
export const seatName = (direction: string, number: number, gameType: Code) =>
  GameType.isDuplicate(gameType) ? `${direction}区${number}号位` : `${number}号桌-${direction}位`;

/** Whether people play on their phones, or come together in a hall. */
export const MatchType = { online: 1, offline: 2 } as const;

export const MatchMode = {
  startWhenFullPerson: 1,
  startByManual: 2,
  startByTime: 3,

  getName: (mode: Code) => ['人满即开', '手动开赛', '定时开赛'][(mode ?? 0) - 1] ?? '--',
} as const;

/** How far a match is. */
export const MatchStatus = {
  announced: 1,
  signingUp: 2,
  signedUp: 3,
  playing: 4,
  paused: 5,
  over: 6,

  /** Before the first round. What isn't known yet doesn't count as waiting. */
  isWaiting: (status: Code) => status === 1 || status === 2 || status === 3,
} as const;

/** How a user, or a team, stands to a match. */
export const SignupStatus = {
  open: 1,
  /** And will have to sign in. */
  signedUp: 2,
  /** Whoever needn't sign in has it at once. */
  signedIn: 3,
  /** The user has signed up, and can sign in now. */
  signingIn: 4,
  entryClosed: 5,
  signInClosed: 6,
  over: 7,
  withdrawn: 8,
  eliminated: 9,
} as const;

/** Whether people enter a match by themselves or as teams. */
export const EntryMode = {
  alone: 1,
  team: 2,

  /** Whom a match counts that people enter in this way. */
  getUnit: (mode: Code) => (mode === EntryMode.team ? '队' : '人'),
} as const;

/** What the entry to a match costs. */
export const QualificationType = { free: 1, card: 3 } as const;

/** How far the round of a match is, for those who play in it. */
export const RoundStatus = {
  /** For the first round. */
  waiting: 1,
  playing: 2,
  /** The own table has finished, others haven't. */
  finished: 3,
  paused: 4,
  resting: 5,
  /** Everybody has a seat for the next round. */
  seated: 6,
  isWaiting: (status: Code) => status === RoundStatus.waiting || status === RoundStatus.seated,
  isPlayed: (status: Code) => status === RoundStatus.playing || status === RoundStatus.finished,
} as const;

/** The phases of a table, as the server numbers them. */
export const TableState = {
  waiting: 0,
  dealt: 2,
  tribute: 3,
  resisted: 5,
  playing: 6,
  /** A deal is over, and its result lies over the table. */
  settled: 7,
  /** Only the referees' lists tell it so; a table itself keeps its phase through a pause. */
  paused: 8,
  /** The table has ended its round. */
  finished: 9,
  /** Cards are played, but with real ones: the table only records. */
  handGrabbed: 10,
  confirming: 11,
  disputed: 12,
  returning: 13,
  isHidden: (state: Code) => state === TableState.settled || state === TableState.finished,
} as const;

/** Whether a team still plays, and if not, why. */
export const TeamState = { eliminated: 2, playing: 3, gaveUp: 4 } as const;

export const GameType = {
  doubleMatchPoints: 1,
  doubleImps: 2,
  fourPersonSwiss: 3,
  fourPersonRoundRobin: 4,
  fourPersonIndividual: 6,
  singlePlayerPoints: 7,
  /** Its tables don't wait for each other. */
  doubleTeams: 8,

  /** Whether people enter as teams, which then have a number and a name. */
  isMulti: (gameType: Code) => gameType !== GameType.fourPersonIndividual && gameType !== GameType.singlePlayerPoints,
  /** All tables play the same cards. */
  isDuplicate: (gameType: Code) => Boolean(gameType && gameType <= 4),
  isTeamOfTwo: (gameType: Code) => GameType.isDuplicatePair(gameType) || gameType === GameType.doubleTeams,
  /** Teams of two are compared by what others have made of the same cards. */
  isDuplicatePair: (gameType: Code) => gameType === GameType.doubleMatchPoints || gameType === GameType.doubleImps,
  /** Each team plays in two rooms, a pair in each. */
  isTeamOfFour: (gameType: Code) => gameType === GameType.fourPersonSwiss || gameType === GameType.fourPersonRoundRobin,

  getName(gameType: Code): string {
    if (GameType.isDuplicatePair(gameType)) return '复式双人瑞士移位赛';
    if (GameType.isTeamOfFour(gameType)) return '复式四人团体瑞士移位赛';
    return { 6: '四人竞技', 7: '单人积分赛', 8: '非复式双人组队赛' }[gameType ?? 0] ?? '未知';
  },
} as const;

export const CardPlayingMode = {
  pokerCard: 1,
  devices: 2,

  getName: (mode: Code) => ['手抓牌', '电子打牌'][(mode ?? 0) - 1] ?? '',
} as const;

/** As a number of deals or seconds: as many as they like. */
export const noLimit = 2147483647;

/** When a round ends. */
export const PerRoundMode = {
  perRoundCount: 1,
  perRoundOver: 2,
  overA: 3,

  getName(mode: Code, gameType?: Code): string {
    if (mode === PerRoundMode.perRoundCount && gameType === GameType.fourPersonIndividual) return '计副数';
    return ['每轮计副数', '过级', '超A赛'][(mode ?? 0) - 1] ?? '';
  },
} as const;

/** The level whose passing can end a round. */
export const PerOverOption = {
  six: '6',
  seven: '7',
  eight: '8',
  nine: '9',
  ten: '10',
  J: 'J',
  Q: 'Q',
  K: 'K',
  A: 'A',
} as const;
export type PerOverOption = CodeOf<typeof PerOverOption>;

/** How the level card of each deal is chosen. */
export const LevelCardType = {
  random: 1,
  fixedAsTwo: 2,
  levelUp: 3,

  getName: (type: Code) => ['随机级牌', '固定打2', '按序升级'][(type ?? 0) - 1] ?? '',
} as const;

const levelNames = ['2', '3', '4', '5', '6', '7', '8', '9', '10', 'J', 'Q', 'K', 'A'];

/** The levels from 2 to A (14). */
export const MagicCardValue = {
  getName: (value: Code) => levelNames[(value ?? 0) - 2] ?? '2',
  getValue: (name: string | null | undefined) => Math.max(0, levelNames.indexOf(name ?? '')) + 2,
  /** The level of a team after so many rises, in a game that ends when `overOption` is passed: "K", "A", "A+". */
  getFinalLevelName(overOption: string | null | undefined, levelUps: number): string {
    const reached = 2 + levelUps;
    const cap = MagicCardValue.getValue(overOption);
    return MagicCardValue.getName(Math.min(reached, cap)) + (reached > cap ? '+' : '');
  },
} as const;

/** How partners are found in an individual competition. */
export const PlayerMatchType = {
  clockwise: 1,
  random: 2,
  fixedTeammates: 3,

  getName: (type: Code) => ['顺时针轮转', '随机匹配', '固定队友'][(type ?? 0) - 1] ?? '',
} as const;

/** Who holds a match: the platform itself, a zone, a venue or a player. */
export const MatchLevel = {
  official: 1,
  union: 2,
  community: 3,
  personal: 4,

  getName: (level: Code) => ['赛区赛', '赛馆赛', '快速赛'][(level ?? 0) - 2] ?? '官方赛',
} as const;

/** How the details page of a match was reached. */
export const DetailPageSourceType = {
  normal: 1,
  edit: 2,
  createOrModified: 3,

  isEdit: (source: Code) => source === DetailPageSourceType.edit,
  isCreate: (source: Code) => source === DetailPageSourceType.createOrModified,
} as const;
export type DetailPageSourceType = 1 | 2 | 3;

/** The rooms of a four-person team match, as its round lists are asked for. */
export const RoomStatus = { open: 1, close: 2 } as const;
export type RoomStatus = CodeOf<typeof RoomStatus>;

/** What the screen of a venue shows. */
export const BoardMode = {
  realTimeStatus: 1,
  ranking: 2,
  seatInfo: 3,
  rankingDetail: 4,

  getName: (mode: Code) => ['赛事实时状态', '主要成绩排名', '排名和入座信息', '详细成绩排名'][(mode ?? 0) - 1] ?? '',
} as const;
export type BoardMode = CodeOf<typeof BoardMode>;

/** Whose qualification cards are asked for. */
export const MatchWalletType = {
  community: 1,
  union: 2,

  fromMatchLevel: (matchLevel: Code) =>
    matchLevel === MatchLevel.union ? MatchWalletType.union : MatchWalletType.community,
} as const;
export type MatchWalletType = CodeOf<typeof MatchWalletType>;

/** Who somebody is in a venue or a zone. */
export const CircleRole = {
  /** So is whoever has no role at all. */
  visitor: 0,
  creator: 1,
  administrator: 2,
  member: 3,

  isManager: (role: Code) => role === CircleRole.creator || role === CircleRole.administrator,
  getName: (role: Code) => ['创建者', '管理员'][(role ?? 0) - 1] ?? '',
} as const;

/** Why a venue or a zone is in the user's list. */
export const CircleStatus = {
  created: 1,
  joined: 2,

  /** Whoever still waits to be let in sees no matches. */
  isMember: (status: Code) => status === CircleStatus.created || status === CircleStatus.joined,
  getName: (status: Code) => ({ 1: '我创建', 3: '审核中', 4: '审批中' })[status ?? 0] ?? '',
} as const;

/** How a venue stands to a zone. With any other code it belongs to it. */
export const ZoneStanding = { none: 0, applied: 1 } as const;

/** How it went with a venue's request to a zone. Of one that was withdrawn there is nothing to say. */
export const ApplicationStatus = { waiting: 1, admitted: 3, refused: 4 } as const;

/** The levels of membership. Whoever isn't a member has level 0. */
export const VipLevel = {
  /** Its experience has no upper end. */
  highest: 3,

  isVip: (level: Code) => Boolean(level && level >= 1 && level <= VipLevel.highest),
  getVipName: (level: Code) => ['白银会员', '黄金会员', '黑金会员'][(level ?? 0) - 1] ?? '大众会员',
  getVipNum: (level: Code) => (VipLevel.isVip(level) ? `VIP${level}` : '大众'),
  /** The online matches of a level. */
  getMatchName: (level: Code) => ['白银赛', '黄金赛', '黑金赛'][(level ?? 0) - 1] ?? '免费赛',
  /** The level's badge. */
  getVipIcon: (level: Code) => `assets/images/common/img_vip${VipLevel.isVip(level) ? level : 0}.png`,
  /** Behind the user's own card. */
  getVipBg: (level: Code) => pictureOfLevel('vip_info/vip_bg', level),
  /** Around the avatar of a member. */
  getVipAvatarBorder: (level: Code) =>
    VipLevel.isVip(level) ? pictureOfLevel('vip_info/vip_avatar_border', level) : null,
  getVipIntroVipBg: (level: Code) => pictureOfLevel('vip_intro/vip_bg', level),
  getVipIntroVipLogo: (level: Code) => pictureOfLevel('vip_intro/vip_logo', level),
  getVipDeadlineDialogBg: (level: Code) => pictureOfLevel('vip_intro/dialog', level),
} as const;

const pictureOfLevel = (folder: string, level: Code) =>
  `assets/images/main/person_center/${folder}/v${VipLevel.isVip(level) ? level : 0}.png`;

export const RankListFilterType = {
  all: 1,
  year: 2,

  getText: (type: Code) => (type === RankListFilterType.all ? '总积分' : '年度积分'),
} as const;

export const LoginMode = { password: 0, sms: 1 } as const;
export type LoginMode = CodeOf<typeof LoginMode>;

/** What an SMS code is for. */
export const VerificationCodeType = {
  verificationCodeLogin: '1',
  forgetPassword: '2',
  verifyOldPhoneNumber: '3',
  verifyNewPhoneNumber: '4',
  cancelAccount: '6',
  registerAccount: '7',
} as const;
export type VerificationCodeType = CodeOf<typeof VerificationCodeType>;

/** Whether code boxes are for an SMS code, which can be sent again, or for an id or a password. */
export type CodeInputMode = 'smsCode' | 'safeCode';

/** How far somebody is with proving the own name. */
export const RealAuth = { none: 1, inReview: 2, refused: 3, proved: 4 } as const;

export const CertificateType = {
  mainland: 1,
  hmt: 2,
  passport: 3,

  getText: (type: Code) => ['中国大陆', '港澳台'][(type ?? 0) - 1] ?? '护照',
} as const;

export const VideoType = {
  videoRecommendation: 1,
  dynamicMoments: 2,
  highlightReviews: 3,
  teachingVideos: 4,
  recommendedForYou: 5,
} as const;
export type VideoType = CodeOf<typeof VideoType>;

export const InformationType = { hotInfomation: 8 } as const;
export type InformationType = CodeOf<typeof InformationType>;

/** A system message for the user: a request may still wait for an answer when it has been read. */
export const MessageStatus = { unread: 1, read: 2 } as const;
export const OperatorResult = { waiting: 1 } as const;

export const MessageGroupType = {
  system: 1,
  matches: 2,
  management: 3,

  getName: (group: Code) => ['赛事消息', '管理消息'][(group ?? 0) - 2] ?? '系统消息',
} as const;

/** The system messages that have a page of their own. */
export const SystemMessageType = {
  communityJoinRequest: 2,
  allianceJoinRequest: 12,
  matchInvitation: 29,
  invitationToUnionAdmin: 30,
  matchRewardDistribution: 34,

  isNeedToCheck: (type: Code) => Object.values<unknown>(SystemMessageType).includes(type),
  /** These wait for the user's decision. */
  isNeedToDeal: (type: Code) => {
    const { communityJoinRequest, allianceJoinRequest, invitationToUnionAdmin } = SystemMessageType;
    return [communityJoinRequest, allianceJoinRequest, invitationToUnionAdmin].some((one) => one === type);
  },
} as const;

/** Where a banner leads. */
export const BannerTarget = {
  sharedWebPage: 1,
  webPage: 2,
  video: 3,
  liveMatches: 4,
  onlineMatches: 5,
} as const;
