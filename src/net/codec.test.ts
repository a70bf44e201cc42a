/*
 * Holds the message classes to the bytes of the table protocol. The first table goes both ways:
 * each message is written and compared with its bytes, then read back from them. The other cases
 * only read: what is missing, what this app would write differently, and what is broken and must
 * throw. The last test compares the generated classes with what their generator prints now.
 */
import { execFileSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Message, MessageType } from './codec.ts';
import {
  JoinTableFailCode,
  PBDealFlopCards,
  PBJoinTableFail,
  PBLoginState,
  PBMatchLiveServer2Client,
  PBNullHeartBeat,
  PBReqChipin,
  PBReqJoinTable,
  PBSeatGuandan,
  PBTableCmd,
  PBUserData,
} from './generated/messages.ts';

const bytes = (hex: string) => Uint8Array.from(hex.match(/\w\w/g) ?? [], (byte) => Number.parseInt(byte, 16));

// The bytes are worked out by hand: a tag is field number × 8 + wire type.
test.each<[string, Message, string]>([
  ['a request without fields', new PBReqJoinTable(), ''],
  ['a pass', new PBReqChipin({ chipType: 0, cards: [], cardsnum: 0 }), ''],
  ['a play of two cards', new PBReqChipin({ chipType: 2, cards: [3, 300], cardsnum: 2 }), '0802 1203 03ac02 1802'],
  ['a time beyond 32 bits', new PBNullHeartBeat({ timestamp: 2 ** 40 + 1 }), '08 818080808020'],
  ['a negative id', new PBDealFlopCards({ uid: -1, sid: -2 }), '18 ffffffffffffffffff01 20 feffffffffffffffff01'],
  ['the largest exact id', new PBLoginState({ uid: Number.MAX_SAFE_INTEGER }), '10 ffffffffffffff0f'],
  ['a text in Chinese', new PBLoginState({ token: '掼蛋' }), '1a06 e68ebc e89b8b'],
  ['a fraction', new PBUserData({ fieldPoints: 1.5 }), '71 000000000000f83f'],
  [
    'an envelope',
    new PBTableCmd({ idx: { flag: 5, mid: 300 }, contentData: new PBReqChipin({ chipType: 1 }).toBuffer() }),
    '0a05 0805 10ac02 1202 0801',
  ],
  [
    'a map of teams',
    new PBMatchLiveServer2Client({ teams: [[7, { teamid: 7, groups: [{ uid: 1 }, {}] }]] }),
    '9201 0c 0807 1208 1007 2a02 0801 2a00',
  ],
])('%s', (_, message, hex) => {
  // For the two cards: tag 2 × 8 + 2 is 12 in hex, three bytes follow, and 300 = 2 × 128 + 44
  // becomes ac 02, the low seven bits first.
  expect(message.toBuffer()).toEqual(bytes(hex));
  expect((message.constructor as MessageType<Message>).fromBuffer(bytes(hex))).toEqual(message);
});

test('what the sender left out has its default', () => {
  const seat = PBSeatGuandan.fromBuffer(new Uint8Array());
  expect(seat).toMatchObject({ sid: 0, cards: [], isCall: false, player: { uid: 0, nick: '' } });
  // Changing one message must not change the defaults of the next: each needs its own list and
  // inner message.
  seat.cards.push(1);
  seat.player.uid = 5;
  expect(new PBSeatGuandan()).toMatchObject({ cards: [], player: { uid: 0 } });
});

test.each([
  ['numbers of a list one by one', PBReqChipin, '1003 1005', { cards: [3, 5] }],
  [
    'fields of a newer server',
    PBReqChipin,
    'a00101 a9010000000000000000 aa0102ffff ad0100000000 0802',
    { chipType: 2 },
  ],
  ['an id that no number holds exactly', PBNullHeartBeat, '08 ffffffffffffffff7f', { timestamp: 2 ** 63 }],
  ['a reason without a name', PBJoinTableFail, '0863', { code: JoinTableFailCode.JoinTableFailCode_None }],
])('%s can be read', (_, type: MessageType<Message>, hex, expected) => {
  // The tags a001, a901, aa01 and ad01 all mean field 20, with wire types 0, 1, 2 and 5: each is
  // skipped by its own length, and 0802 is still found. The long id is 2^63 - 1, which rounds to
  // 2^63.
  expect(type.fromBuffer(bytes(hex))).toMatchObject(expected);
});

test('a frame full of single numbers is read at once', () => {
  // 64,000 bytes, which still fit in one frame. Copying the list for each number would move some
  // 512 million items.
  const cards = '1003'.repeat(32_000);
  expect(PBReqChipin.fromBuffer(bytes(cards)).cards.length).toBe(32_000);
});

test.each([
  ['a cut number', '08ff'],
  ['a number that never ends', '08ffffffffffffffffffffff'],
  ['a list longer than the message', '120a01'],
  ['an unknown wire type', '0f'],
])('%s is refused', (_, hex) => {
  // In turn: the last byte promises another, a varint goes beyond its ten bytes, ten bytes are
  // announced and one follows, and 0f asks for wire type 7.
  expect(() => PBReqChipin.fromBuffer(bytes(hex))).toThrow();
});

test('the generated messages are those of the .proto file', () => {
  const made = execFileSync('node', ['proto/generate.mjs'], { encoding: 'utf8' });
  expect(readFileSync('src/net/generated/messages.ts', 'utf8')).toBe(made);
});
