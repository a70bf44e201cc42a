import { SystemMessageType } from '../../../src/common/enums.ts';
import type { SystemMessageData } from '../../../src/models/messages.ts';
import { signedIn } from '../world/accounts.ts';
import type { Answers, Caller, Sendable } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { push } from '../world/hall_lines.ts';
import { page } from '../world/paging.ts';
import type { World } from './index.ts';

type Message = Sendable<SystemMessageData> & { id: string; user_id: number; message_group: number; status: number };

export const seed = () => ({
  /** Of all users, the newest first. */
  messages: [] as Message[],
});

export const answers = {
  getUnreadCount(world, request) {
    const unread = own(world, request).filter(({ status }) => status !== 2);
    const inGroup = (group: number) => unread.filter(({ message_group }) => message_group === group).length;
    return {
      message_group_1: inGroup(1),
      message_group_2: inGroup(2),
      message_group_3: inGroup(3),
      group_total: unread.length,
      chat: 0,
      total: unread.length,
    };
  },
  getSystemMessageGroupList: (world, request) => own(world, request),
  getSystemMessageList(world, request) {
    const { message_group } = request.input;
    return {
      list: page(
        own(world, request).filter((message) => message.message_group === message_group),
        request.input,
      ),
    };
  },
  setSystemMessageRead(world, request) {
    const { record_id, message_group } = request.input;
    for (const message of own(world, request)) {
      if (message.id !== record_id && String(message.message_group) !== message_group) continue;
      Object.assign(message, { status: 2, read_time: Math.trunc(now(world) / 1000) });
    }
    return null;
  },
  setSystemMessageRecord(world, request) {
    const { record_id, status } = request.input;
    const message = own(world, request).find(({ id }) => id === record_id);
    if (!message) return null;
    message.operator_status = status;
    // Requests are decided by whoever runs the venue or zone, and an invitation by whoever is invited.
    if (message.message_type === SystemMessageType.invitationToUnionAdmin && message.operator_result === 1)
      message.operator_result = status;
    return null;
  },
} satisfies Partial<Answers>;

/** Writes to a user and tells the phones that are in the hall. */
export function sendMessage(world: World, userId: number, message: Sendable<SystemMessageData>): void {
  const sent: Message = {
    message_group: 1,
    message_type: 1,
    sender_title: '系统消息',
    create_time: Math.trunc(now(world) / 1000),
    ...(message as Partial<Message>),
    id: String(world.messages.length + 1),
    user_id: userId,
    status: 1,
  };
  world.messages.unshift(sent);
  tell(world, sent);
}

/** Nobody needs to decide about it any more. */
export function settleMessages(world: World, recordId: string, result: number): void {
  for (const message of world.messages)
    if (message.ext?.record_id === recordId && message.operator_result === 1) message.operator_result = result;
}

/** Whom a change concerns, and what they read of it. Without a message, their phones only load anew what they show. */
type News = [uids: number[], message?: string | Sendable<SystemMessageData>];

/**
 * Says who is told of a change to a venue, a zone or a match. It stands beside each change. Everybody hears of it once, from
 * the first line that names them; whoever has made it knows it already.
 */
export function inform(world: World, changedBy: number, ...news: News[]): void {
  const informed = new Set([changedBy]);
  for (const [uids, message] of news) {
    for (const uid of usersAmong(world, uids)) {
      if (informed.has(uid)) continue;
      informed.add(uid);
      if (message)
        sendMessage(world, uid, typeof message === 'string' ? { title: '赛区赛馆', content: message } : message);
      else tell(world, { ...silent, user_id: uid });
    }
  }
}

/** Phones take it for a request that is settled: they make no sound. */
const silent = { message_type: SystemMessageType.communityJoinRequest, message_group: 3, operator_result: 2 };

/** Most people only play: they have no phone. */
export const usersAmong = (world: World, uids: number[]) =>
  uids.filter((uid) => world.users.some(({ user_id }) => user_id === uid));

const tell = (world: World, message: Pick<Message, 'user_id'> & Sendable<SystemMessageData>) =>
  push(world, message.user_id, 'ZTSM_SERVER_API@new_unread_message', { message_data: { message } });

export const controls = { sendMessage };

function own(world: World, caller: Pick<Caller, 'token' | 'userId'>): Message[] {
  const { user_id } = signedIn(world, caller);
  return world.messages.filter((message) => message.user_id === user_id);
}
