import { type Container, Texture } from 'pixi.js';
import { beforeAll, describe, expect, test } from 'vitest';
import { parseCards } from '../../cards/index.ts';
import { fakePlatform } from '../../platform/fake.ts';
import type { GdGame } from '../game/gd_game.tsx';
import { GameModel } from '../model/game_model.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { MenuBtn } from '../world/table_menu.ts';
import { cardFace } from './card_face.ts';
import { PlayCardArea } from './play_card_area.ts';
import { PokerCardSmall } from './poker_card_small.ts';

beforeAll(() => {
  fakePlatform();
  // Pictures are named by relative paths. The base makes the browser look them up from the root
  // instead of from the page that runs the tests.
  const base = document.createElement('base');
  base.href = '/';
  document.head.append(base);
});

/** As much of a game as an area needs. Its frames run when the test says so. */
function openArea(seat: number, model: Partial<GameModel> = {}) {
  const heard: string[] = [];
  const frames: ((seconds: number) => void)[] = [];
  // Every name gives the same white picture, so these tests can judge places, sizes and sounds,
  // but not which picture was chosen.
  const pictures = { get: () => Texture.WHITE } as unknown as ReadonlyMap<string, Texture>;
  // 0x309 is suit 3, heart, and rank 9, which makes the heart nine wild. `model` comes last, so a
  // test can override these values.
  const gameModel = Object.assign(new GameModel({}), { mMagicCard: 0x309, mSelfSeatIdx: 1 }, model);
  // Both kinds of sound go into one list, which keeps their order: the bomb is heard before the
  // voice that names it.
  const sound = { playSound: (file: string) => heard.push(file), playCardSound: (file: string) => heard.push(file) };
  const game = {
    gameModel,
    sound,
    pokerbgAtlas: pictures,
    poker1Atlas: pictures,
    // Answers of the callbacks are ignored and none is ever dropped, so a finished one is still
    // called on later frames.
    onFrame: (_: Container, run: (seconds: number) => void) => frames.push(run),
  } as unknown as BaseGame;
  const area = new PlayCardArea(game, seat, [500, 500]);
  // Cards that are merely hidden don't count, so those of an earlier play mustn't stay visible.
  const cards = () => area.children.filter((part) => part instanceof PokerCardSmall && part.visible) as Container[];
  return {
    area,
    heard,
    run(seconds: number) {
      for (const frame of frames) frame(seconds);
    },
    places: () => cards().map(({ x, scale }) => [Math.round(x), scale.x]),
    effects: () =>
      area.children.flatMap(({ label, x }) => (label?.startsWith('effect') ? [`${label.slice(7)} ${x}`] : [])),
  };
}

// Each row holds the type, the cards, the sounds without their ending, and the effect with its x.
// In 'dA h9' the wild nine stands for a second ace, so the pair is called as 14.
test.each([
  [1, 'h7', ['boy_card_7'], ''],
  [1, 'small', ['boy_card_1'], ''],
  [2, 'big big', ['boy_dui_15'], ''],
  [2, 'dA h9', ['boy_dui_14'], ''],
  [3, 'h9 dK cK', ['boy_san_zhang_13'], ''],
  [4, 'd5 c5 s5 d6 c6', ['boy_triple_with_pair'], 'card_type2 57'],
  [5, 'd5 c5 d6 c6 d7 c7', ['boy_wood_plate'], 'card_type1 70'],
  [6, 'd5 c5 h5 d6 c6 h6', ['boy_steel_plate'], 'card_type3 70'],
  [7, 'd5 c6 d7 c8 d9', ['boy_straight'], 'card_type4 36'],
  [8, 'd5 c5 h5 s5', ['bomb', 'boy_four_bomb'], 'card_type5 40'],
  [10, 'd5 d6 d7 d8 d9', ['boy_straight_flush'], 'card_type9 68'],
  [11, 'd5 c5 h5 s5 h9 h9', ['bomb', 'boy_six_bomb'], 'card_type5 64'],
  [14, 'd5 c5 h5 s5 d5 c5 h5 s5 h9', ['joker_bomb', 'boy_nine_bomb'], 'card_type5 40'],
  [16, 'small small big big', ['joker_bomb', 'boy_joker_bomb'], 'card_type6 45'],
])('a play of type %i, %s, is called out and celebrated', (code, cards, sounds, effect) => {
  const { area, heard, effects } = openArea(3);
  area.showCardByData(parseCards(cards), code);
  expect(heard).toEqual(sounds.map((sound) => `${sound}.mp3`));
  expect(effects()).toEqual(effect ? [effect] : []);
});

// The cards lie 55 apart. Three of them are centred at the own seat, end at 0 on the right, and
// start at 0 elsewhere, except at the top of a replay, which is centred too.
describe('cards end at their full size, on the side of their player', () => {
  test.each([
    ['the own seat', 0, {}, [-55, 0, 55]],
    ['the right', 1, {}, [-110, -55, 0]],
    ['the top', 2, {}, [0, 55, 110]],
    ['the left', 3, {}, [0, 55, 110]],
    ['the bottom, for a spectator', 0, { mSelfSeatIdx: -1 }, [0, 55, 110]],
    ['the top of a replay', 2, { isReplay: true }, [-55, 0, 55]],
  ])('%s', (_, seat, model, wanted) => {
    const { area, run, places } = openArea(seat, model);
    area.showCardByData(parseCards('d5 c5 h5 s5 d6'), 7);
    run(0.1); // the next play comes while this one is still flying
    area.showCardByData(parseCards('dK cK hK'), 3);
    expect(places().every(([, scale]) => scale < 1)).toBe(true);
    // Sixty frames make one second, by which time the cards must have landed.
    for (let frame = 0; frame < 60; frame++) run(1 / 60);
    expect(places()).toEqual(wanted.map((x) => [x, 1]));
    area.showFoldSprite();
    expect(places()).toEqual([]);
  });
});

test('a pass that a break has cut short is as large as any when it comes again', () => {
  const { area, run } = openArea(3);
  // The test counts on the pass being the first child of the area.
  const [pass] = area.children;
  area.showFoldSprite();
  // Stops the animation part of the way. No frame runs after the second call, so that call itself
  // has to restore the full size.
  run(0.05);
  area.clearAreaCard();
  area.showFoldSprite({ isAnimated: false });
  expect([pass.visible, pass.scale.x]).toEqual([true, 1]);
});

test('a card shows its own suit and rank', () => {
  // An atlas that answers with the name it was asked for, so the test sees which pictures
  // `cardFace` picks.
  const names = { get: (name: string) => name } as unknown as ReadonlyMap<string, Texture>;
  const game = { gameModel: { mMagicCard: 0x309 }, pokerbgAtlas: names, poker1Atlas: names } as unknown as BaseGame;
  const faces = parseCards('d9 c10 hJ sA small big').map((card) => cardFace(game, card)!);
  expect(faces.map(({ suit, rank }) => `${suit} ${rank}`)).toEqual([
    ...['diamond d9', 'club c10', 'heart h11', 'spade s14', 'jokerSmall jokerS', 'jokerBig jokerB'],
  ]);
});

test.each([
  ['a player', { mMatchType: 8 }, ['呼叫裁判']],
  ['whoever looks on', { mMatchType: 8, mSelfSeatIdx: -1 }, []],
  ['a player of an online match', { mMatchType: 6 }, []],
  ['its organiser', { mMatchType: 6, isAdmin: true }, ['暂停比赛']],
])('%s finds in the menu what is theirs', (_, model, offers) => {
  const gameModel = Object.assign(new GameModel({}), { mSelfSeatIdx: 1, mGameState: 3 }, model);
  const menu = new MenuBtn({ height: 1000, gameModel } as unknown as GdGame);
  menu.showMenuView();
  // Visibility isn't looked at here, so an offer that isn't theirs must be absent from the menu,
  // not just hidden.
  const words = (part: Container): string[] => [
    'text' in part ? String(part.text) : '',
    ...part.children.flatMap(words),
  ];
  expect(words(menu).filter((word) => /裁判|比赛/.test(word))).toEqual(offers);
});
