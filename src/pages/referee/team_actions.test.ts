/*
 * Match scores are turned into a phase by hasStarted and isEntryOpen, and teamActions picks from
 * it what a referee can do with a team. The cases step through a match from before its start to
 * later rounds. The second table checks the label that teamState gives a team.
 */
import { expect, test } from 'vitest';
import type { LiveSignUpData } from '../../models/staff.ts';
import { hasStarted, isEntryOpen, teamActions, teamState } from './team_actions.ts';

const before = { matchStatus: 3, roundStatus: 1, currentRound: null, currentGame: null, signLefttime: 600 };
/**
 * Sign-in time is used up here, which shuts out single players but doesn't matter to pairs and
 * teams.
 */
const firstDeal = { matchStatus: 4, roundStatus: 2, currentRound: 1, currentGame: 1, signLefttime: 0 };
const late = ['signIn', 'cancelRegister'];

// A roundStatus of 6 adds one to the round: after round 1 that makes 2 and entry is closed, but
// with no round yet it makes 1 and entry is open.
test.each([
  ['a team that is there can be sent away again', 1, { status: 3 }, before, ['cancelSignIn']],
  ['once the match runs it can only give up', 1, { status: 3 }, firstDeal, ['abstain']],
  ['who plays alone has no team to give up', 7, { status: 3 }, firstDeal, []],
  ['a late pair still gets in during the first deal', 1, { status: 2 }, firstDeal, late],
  ['but not during the second', 3, { status: 2 }, { ...firstDeal, currentGame: 2 }, []],
  ['nor in the second round', 4, { status: 2 }, { ...firstDeal, currentRound: 2 }, []],
  ['between rounds the next one counts', 1, { status: 2 }, { ...firstDeal, roundStatus: 6 }, []],
  ['so before the first', 1, { status: 2 }, { ...firstDeal, roundStatus: 6, currentRound: null }, late],
  ['where tables do not wait, the whole first round', 8, { status: 2 }, { ...firstDeal, currentGame: 5 }, late],
  ['a single player, as long as people sign in', 6, { status: 2 }, before, late],
  ['and no longer', 6, { status: 2 }, firstDeal, []],
  ['who withdrew may come back', 1, { status: 8 }, before, late],
  ['who gave up may not', 1, { status: 3, state: 4 }, before, []],
  ['nor who is out', 1, { status: 3, state: 2 }, firstDeal, []],
  ['as long as nothing is known, the match runs', 1, { status: 3 }, { ...before, matchStatus: null }, ['abstain']],
])('%s', (_, gameType, team, scores, actions) => {
  const phase = { gameType, hasStarted: hasStarted(scores), isEntryOpen: isEntryOpen(gameType, scores) };
  expect(teamActions(team as LiveSignUpData, phase)).toEqual(actions);
});

// Being out goes before the sign-up, so status 8 with state 4 reads as given up. State 3 decides
// nothing, and the status is shown.
test.each([
  [{ status: 3, state: 2 }, '已淘汰'],
  [{ status: 8, state: 4 }, '已弃权'],
  [{ status: 3, state: 3 }, '已签到'],
  [{ status: 8 }, '已退赛'],
  [{ status: 2 }, '已报名'],
])('a team with %o is %s', (team, text) => {
  expect(teamState(team as LiveSignUpData).text).toBe(text);
});
