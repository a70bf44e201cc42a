import { SystemMessageType } from '../../../src/common/enums.ts';
import type { SystemMessageData } from '../../../src/models/messages.ts';
import type { World } from '../areas/index.ts';
import type { Sendable } from './area.ts';
import { now } from './basics.ts';
import { push } from './hall_lines.ts';
import { has } from './manners.ts';

export type Message = Sendable<SystemMessageData> & {
  id: string;
  user_id: number;
  message_group: number;
  status: number;
};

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
      else if (!has(world, 'pushesLittle')) tell(world, { ...silent, user_id: uid });
    }
  }
}

/** Phones take it for a request that is settled: they make no sound. */
const silent = { message_type: SystemMessageType.communityJoinRequest, message_group: 3, operator_result: 2 };

/** Most people only play: they have no phone. */
export const usersAmong = (world: World, uids: number[]) =>
  uids.filter((uid) => world.users.some(({ user_id }) => user_id === uid));

function tell(world: World, message: Pick<Message, 'user_id'> & Sendable<SystemMessageData>): void {
  const told = has(world, 'pushesLittle') ? { message_type: message.message_type } : message;
  push(world, message.user_id, 'ZTSM_SERVER_API@new_unread_message', { message_data: { message: told } });
}
