import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { formatCards, seededRandom } from '../../src/cards/index.ts';
import { TableState } from '../../src/common/enums.ts';
import { controls, seedWorld, type World } from './areas/index.ts';
import type { MomentName } from './game/moments.ts';
import { partnerOf } from './game/table.ts';
import { debtors } from './game/tribute.ts';
import { practice } from './match/seeded_ids.ts';
import { TablePhone } from './table_phone.ts';
import { timeAt } from './world/course.ts';

// While cards are played, people look at their phone to learn what they hold, how long they have, and whether the server
// plays for them. Here the app's own table goes through whole deals, and all that it says of this is compared with the world.

/** The player sits at the first seat. A slow phone is busy for some seconds at a time. */
type Scene = { world: World; phone: TablePhone; busy: number };
const own = 1;

const tableOf = ({ world }: Scene) => controls.lookAtTable(world, practice)!;

function truthOf(scene: Scene) {
  const { deal, phase, seats } = tableOf(scene);
  const isOut = phase === TableState.playing && !deal!.hands[own].length;
  return {
    hand: inOrder(deal?.hands[isOut ? partnerOf(own) : own]),
    clock: secondsLeft(scene),
    isTrusted: phase === TableState.playing && !isOut && Boolean(seats[own]!.isTrusteeship),
  };
}

const inOrder = (cards: number[] = []) => formatCards(cards.toSorted((a, b) => a - b));

/** Until the server goes on without the player: first those of the turn, then those of the time bank. */
function secondsLeft(scene: Scene): number | undefined {
  const table = tableOf(scene);
  const { deal, phase, seats, next } = table;
  const isInTurn = phase === TableState.playing && deal!.turn.sid === own;
  const isAsked = deal?.tribute && debtors(deal.tribute).includes(own);
  if (!isInTurn && !isAsked) return undefined;
  const { at } = next.find(({ step }) => step === (isInTurn ? 'act' : 'giveLeast'))!;
  const left = (at - timeAt(scene.world, table)) / 1000 - 0.5;
  const bank = isInTurn ? seats[own]!.timeout! : 0;
  return left > bank ? left - bank : left;
}

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

/** The player plays along, without haste. What is seen may be old while messages and cards are on their way, and no longer. */
async function watch(scene: Scene, seconds: number): Promise<void> {
  const { phone, busy } = scene;
  let oldFor = 0;
  for (let second = 0; second < seconds; second++) {
    await pass(1);
    const truth = truthOf(scene);
    const isRight = Math.abs(phone.clock! - truth.clock!) < 2 + busy;
    const seen = {
      hand: inOrder(phone.hand),
      clock: isRight ? truth.clock : phone.clock,
      isTrusted: Boolean(phone.find('托管中')),
    };
    const isOver = TableState.isHidden(tableOf(scene).phase);
    oldFor = isOver || JSON.stringify(seen) === JSON.stringify(truth) ? 0 : oldFor + 1;
    if (oldFor > 3 + 2 * busy) expect(seen).toEqual(truth);
    if (phone.find('托管')) phone.tap('托管');
    else if (phone.clock! < 9 && phone.find('出牌')) for (const button of ['提示', '出牌']) phone.tap(button);
  }
}

const incidents: Record<string, (scene: Scene) => unknown> = {
  'goes on': () => {},
  'is played on a slow phone': () => {},
  'outlives a broken line': ({ world }) => controls.cutLines(world),
  async 'outlives a pause, and a broken line in it'(scene) {
    controls.pauseMatch(scene.world, practice, true);
    await watch(scene, 8);
    controls.cutLines(scene.world);
    await watch(scene, 8);
    controls.pauseMatch(scene.world, practice, false);
  },
  async 'is missed until the next one begins'(scene) {
    scene.phone.setResumed(false);
    do await pass(1);
    while (tableOf(scene).phase !== TableState.dealt);
    scene.phone.setResumed(true);
  },
};

const ownTurns: MomentName[] = ['follow', 'lastSeconds', 'lastCard', 'goOut'];
const tributes: MomentName[] = ['payTribute', 'returnTribute', 'payDouble', 'returnDouble', 'resist'];
const rows = [undefined, ...ownTurns, ...tributes].flatMap((moment) =>
  Object.keys(incidents).map((incident) => [moment ?? 'from its first card', incident, moment] as const),
);

beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  vi.spyOn(Math, 'random').mockImplementation(seededRandom(1));
});
afterEach(() => void vi.useRealTimers());

test.each(rows)('a deal, %s, %s', async (_, incident, moment) => {
  const busy = incident === 'is played on a slow phone' ? 2.9 : 0;
  const world = seedWorld();
  const phone = new TablePhone(world, practice);
  const scene = { world, phone, busy };
  await phone.signIn('13800000001');
  phone.open({ busy });
  await pass(busy ? 20 : 3);
  if (moment) controls.goToMoment(world, practice, moment);
  else controls.startDeal(world, practice, { seed: 1 }); // six seconds later, its cards are on their way
  await watch(scene, 6);
  await incidents[incident](scene);
  await watch(scene, 90);
  phone.leave();
});
