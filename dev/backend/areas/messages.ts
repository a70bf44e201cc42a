/*
 * Serves the signed-in user's messages out of one list that holds everybody's. Each answer goes
 * through `own`, which picks the user's messages but hands out the stored objects themselves, so
 * marking one as read or answered changes the world and shows in the next count.
 */
import { SystemMessageType } from '../../../src/common/enums.ts';
import { signedIn } from '../world/accounts.ts';
import type { Answers, Caller } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { type Message, sendMessage } from '../world/messages.ts';
import { page } from '../world/paging.ts';
import type { World } from './index.ts';

export const seed = () => ({
  /** Of all users, the newest first. */
  messages: [] as Message[],
});

export const answers = {
  // Status 2 means read, and whatever else counts as unread. A message outside groups 1 to 3
  // appears in the totals alone.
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
      // Either match is enough, so a request marks one message by its id or a whole group. The
      // group arrives here as text, hence `String`.
      if (message.id !== record_id && String(message.message_group) !== message_group) continue;
      Object.assign(message, { status: 2, read_time: Math.trunc(now(world) / 1000) });
    }
    return null;
  },
  // The latest answer is kept in `operator_status`, but the result of an invitation moves only
  // while it is 1: after a 2, a later 3 leaves the result at 2.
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

export const controls = { sendMessage };

function own(world: World, caller: Pick<Caller, 'token' | 'userId'>): Message[] {
  const { user_id } = signedIn(world, caller);
  return world.messages.filter((message) => message.user_id === user_id);
}
