/*
 * Turns the status of a match and of the user's sign-up into the one word that a card shows.
 * ofMatch is the way in for a whole match: it picks the plain rule or the one for matches that
 * begin when full, which changes the sign-up status and then uses the plain rule.
 */
import { type Code, MatchMode, MatchStatus, SignupStatus } from '../../../common/enums.ts';

type Match = { match_mode: Code; match_status: Code; signup_status: Code };

const words = {
  notSingedUp: '报名',
  registered: '已报名',
  enteredGame: '已签到',
  checkIn: '签到',
  inProgress: '比赛中',
  end: '已结束',
  other: '--',
} as const;
/**
 * The union of the literal words above, so a status is the very text shown.
 */
export type MatchShowStatus = (typeof words)[keyof typeof words];

/** Where a user stands with a match, in the word that its card says. */
export const MatchShowStatus = {
  ...words,

  getMatchShowStatus(matchStatus: Code, signupStatus: Code): MatchShowStatus {
    // The order matters: an end on either side beats a running match, and both beat the user's own
    // status.
    if (matchStatus === MatchStatus.over || signupStatus === SignupStatus.over) return words.end;
    if (matchStatus === MatchStatus.playing || matchStatus === MatchStatus.paused) return words.inProgress;
    // A status without a word in the table gives "--".
    return ofUser[signupStatus ?? 0] ?? words.other;
  },

  /** A match that begins when it is full asks nobody to sign in. */
  getMatchShowStatusWithFullPersonStart: (matchStatus: Code, signupStatus: Code) =>
    MatchShowStatus.getMatchShowStatus(matchStatus, isIn(signupStatus) ? SignupStatus.signedUp : signupStatus),

  ofMatch: ({ match_mode, match_status, signup_status }: Match): MatchShowStatus =>
    match_mode === MatchMode.startWhenFullPerson
      ? MatchShowStatus.getMatchShowStatusWithFullPersonStart(match_status, signup_status)
      : MatchShowStatus.getMatchShowStatus(match_status, signup_status),
};

/**
 * Both count as signed up in a match that begins when full, so "签到" becomes "已报名" there.
 */
const isIn = (status: Code) => status === SignupStatus.signedIn || status === SignupStatus.signingIn;

const ofUser: Record<number, MatchShowStatus> = {
  [SignupStatus.open]: words.notSingedUp,
  [SignupStatus.signedUp]: words.registered,
  [SignupStatus.signedIn]: words.enteredGame,
  [SignupStatus.signingIn]: words.checkIn,
};
