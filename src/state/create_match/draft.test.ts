/*
 * Checks what a choice in the form brings along with it, and which moments of a match may be
 * chosen. The tables hold settings as the plain codes that the draft stores. A row sets up a fresh
 * draft, makes one choice through change, or asks whyNotThen about one time, and compares the
 * outcome. The clock stands still, because some of the settings that follow are taken from it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { noLimit } from '../../common/enums.ts';
import { CreateMatchProvider, type MatchDraft, type MatchSettings } from './draft.ts';
import { type Moment, whyNotThen } from './rules.ts';

// Months count from 0, so this is 1 May, 09:00 local time, the entryTime that the rows choosing a
// start expect.
beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 4, 1, 9) }));

/**
 * The fields are written directly, not through change: nothing follows from them, and none of them
 * counts as chosen by the user.
 */
const draftOf = (settings: Partial<MatchDraft>) => Object.assign(new CreateMatchProvider(), settings);

// The last column also names settings that must stay as they are. With signSwitch at 1 a new start
// leaves signStartTime at 'a'; at 2 it moves the sign-in times along with the sign-up times.
test.each<[picked: Partial<MatchSettings>, where: Partial<MatchDraft>, then: Partial<MatchSettings>]>([
  [{ perRoundMode: 2 }, { gameType: 7 }, { perRoundCount: noLimit, perRoundTime: noLimit, levelCardType: 3 }],
  [{ perRoundMode: 2 }, { gameType: 8 }, { perRoundCount: 7, perRoundTime: noLimit, levelCardType: 3 }],
  [{ perRoundMode: 3 }, { gameType: 8 }, { perRoundCount: 7, perRoundTime: noLimit, levelCardType: 3 }],
  [
    { perRoundMode: 1 },
    { gameType: 8, perRoundTime: 1200 },
    { perRoundCount: 4, perRoundTime: null, levelCardType: 1 },
  ],
  [{ perRoundMode: 1 }, { gameType: 6 }, { perRoundCount: 6, perRoundTime: null, levelCardType: 1 }],
  // Whose partners change plays a number of deals, never rises and pays no tribute.
  [
    { playerMatchType: 2 },
    { gameType: 6, perRoundMode: 2, perRoundCount: noLimit, perRoundTime: 1200, levelCardType: 3, payTributeSwitch: 2 },
    { perRoundMode: 1, perRoundCount: 6, perRoundTime: null, levelCardType: 1, payTributeSwitch: 1 },
  ],
  [
    { playerMatchType: 3 },
    { gameType: 6, perRoundMode: 1, perRoundCount: 8, levelCardType: 2 },
    { perRoundMode: 1, perRoundCount: 6, levelCardType: 2 },
  ],
  [{ realAuthSwitch: 1 }, { showRealnameSwitch: 2 }, { showRealnameSwitch: 1 }],
  [{ realAuthSwitch: 2 }, { showRealnameSwitch: 1 }, { showRealnameSwitch: 1 }],
  [
    { signSwitch: 2 },
    { entryTime: 'a', entryDeadline: 'b', randomAssignSeatSwitch: 1 },
    { signStartTime: 'a', signEndTime: 'b', randomAssignSeatSwitch: 2 },
  ],
  [{ signSwitch: 1 }, { randomAssignSeatSwitch: 2 }, { randomAssignSeatSwitch: 1 }],
  // People can sign up from now until it starts.
  [
    { startTime: '2025-05-01 10:00:00' },
    { signSwitch: 1, signStartTime: 'a' },
    { entryTime: '2025-05-01 09:00:00', entryDeadline: '2025-05-01 10:00:00', signStartTime: 'a' },
  ],
  [
    { startTime: '2025-05-01 10:00:00' },
    { signSwitch: 2 },
    { signStartTime: '2025-05-01 09:00:00', signEndTime: '2025-05-01 10:00:00' },
  ],
  [
    { qualificationOption: 1 },
    { qualificationType: 3, qualificationId: 12, qualificationTitle: '银卡', qualificationNum: 2, vipFreeLevel: 3 },
    { qualificationType: 1, qualificationId: null, qualificationTitle: null, qualificationNum: null, vipFreeLevel: 0 },
  ],
  [{ qualificationOption: 2 }, { qualificationType: 1, vipFreeLevel: 3 }, { qualificationType: 0, vipFreeLevel: 0 }],
])('after %o is picked in %o', (picked, where, then) => {
  const draft = draftOf(where);
  draft.change(picked);
  // Only the settings named in the row are compared; others may change unnoticed.
  expect(draft).toMatchObject({ ...picked, ...then });
});

test('countdowns and eliminations follow the number of rounds, and keep what was typed', () => {
  const draft = draftOf({
    totalRound: 4,
    eliminate: [
      { round: 1, percent: 30 },
      { round: 3, percent: 20 },
    ],
    perRoundReadyTime: [
      { round: 1, seconds: null },
      { round: 2, seconds: 90 },
      { round: 3, seconds: 60 },
    ],
  });
  // Five rounds need four steps. Old ones are matched by their round, not by their place in the
  // list: 30 stays with round 1 and 20 with round 3, while rounds 2 and 4 are filled with 50.
  draft.change({ totalRound: 5 });
  expect(draft.eliminate?.map(({ percent }) => percent)).toEqual([30, 50, 20, 50]);
  // A null is a field being typed in, so it isn't replaced by the usual 120; only the new round 4
  // gets that.
  expect(draft.perRoundReadyTime?.map(({ seconds }) => seconds)).toEqual([null, 90, 60, 120]);
  // Two rounds leave just the countdown after round 1. The 90 seconds of round 2 are gone for
  // good, so going back up to three rounds brings 120.
  draft.change({ totalRound: 2 });
  draft.change({ totalRound: 3 });
  expect(draft.perRoundReadyTime).toEqual([
    { round: 1, seconds: null },
    { round: 2, seconds: 120 },
  ]);
  // A single round has no round before the last, so the list is empty, not null.
  draft.change({ totalRound: 1 });
  expect(draft.eliminate).toEqual([]);
});

// Sign-up from 9 to 11, sign-in from 10 to 12, start at 12.
const times = {
  entryTime: '2025-05-01 09:00:00',
  entryDeadline: '2025-05-01 11:00:00',
  signStartTime: '2025-05-01 10:00:00',
  signEndTime: '2025-05-01 12:00:00',
  startTime: '2025-05-01 12:00:00',
};

// Without a fourth value the sign-in is on. Most limits may be met exactly, but sign-up has to
// open before it closes: 11:00:00 is refused as entryTime. Where a time breaks two limits, the row
// fixes which one is named: 12:00:01 as a deadline is reported against the end of sign-in, and
// against the start only when sign-in is off. A start of 08:00:00 passes though it lies before all
// the others.
test.each<[Moment, string, reason: string, signSwitch?: number]>([
  ['entryTime', '10:00:00', ''],
  ['entryTime', '10:00:01', '报名时间需小于等于签到开始时间'],
  ['entryTime', '10:59:59', '', 1],
  ['entryTime', '11:00:00', '报名时间需小于报名截止时间'],
  ['entryDeadline', '12:00:00', ''],
  ['entryDeadline', '09:00:00', '报名截止时间需大于报名时间'],
  ['entryDeadline', '12:00:01', '报名截止时间需小于签到截止时间'],
  ['entryDeadline', '12:00:01', '报名截止时间需小于开赛时间', 1],
  ['signStartTime', '09:00:00', ''],
  ['signStartTime', '08:59:59', '签到开始时间需大于等于报名时间'],
  ['signStartTime', '12:00:01', '签到开始时间需小于等于签到截止时间'],
  ['signEndTime', '11:00:00', ''],
  ['signEndTime', '10:59:59', '签到截止时间需大于等于报名截止时间'],
  ['signEndTime', '12:00:01', '签到截止时间需小于等于开赛时间'],
  ['startTime', '08:00:00', ''],
])('%s at %s: "%s"', (moment, time, reason, signSwitch = 2) => {
  expect(whyNotThen(draftOf({ ...times, signSwitch }), moment, `2025-05-01 ${time}`)).toBe(reason);
});

test('before anything is chosen every moment will do', () => {
  // The neighbouring moments are still null here, and a null must not act as a limit.
  expect(whyNotThen(draftOf({ signSwitch: 2 }), 'entryTime', '2025-05-01 10:00:00')).toBe('');
});
