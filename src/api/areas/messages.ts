import { KtEvent, MsgCountEvent } from '../../common/events.ts';
import type { SystemMessageData } from '../../models/messages.ts';
import { LostAnswerError } from '../../net/api_error.ts';
import { read } from '../../state/holder.ts';
import { UnreadMsgCountProvider } from '../../state/messages.ts';
import { call, fill, orMade } from '../call.ts';
import { endpoints } from '../endpoints.ts';

export const getUnreadCount = () =>
  fill(
    read(UnreadMsgCountProvider),
    () => call(endpoints.getUnreadCount, {}),
    (counts, holder) => holder.initData(counts),
  );

export const getSystemMessageGroupList = () => call(endpoints.getSystemMessageGroupList, {});

export const getSystemMessageList = async (messageGroup: number, page: number, pageSize: number) =>
  (await call(endpoints.getSystemMessageList, { message_group: messageGroup, page, pageSize })).list;

/** A message as it is now. The server has no request for a single one, only for a group of them, the latest first. */
export async function getSystemMessage({ id, message_group, create_time }: SystemMessageData) {
  for (let page = 1; ; page++) {
    const messages = await getSystemMessageList(message_group ?? 0, page, 20);
    const found = messages.find((message) => message.id === id);
    const isPassed = messages.length < 20 || (messages.at(-1)!.create_time ?? 0) < (create_time ?? 0);
    if (found || isPassed) return found;
  }
}

/**
 * One message, or all of a group. Nobody minds if it is told twice, so that it is after a lost answer. Where that gets lost,
 * too, they may be read all the same, and are counted anew.
 */
export function setSystemMessageRead({ recordId, messageGroup }: { recordId?: string; messageGroup?: number }) {
  const tell = () =>
    call(endpoints.setSystemMessageRead, { record_id: recordId, message_group: messageGroup?.toString() });
  return orMade(tell(), () => tell().then(() => true)).catch((failure) => {
    if (failure instanceof LostAnswerError) KtEvent.fire(new MsgCountEvent(true));
    throw failure;
  });
}

/** What the user answered to a message that asks something. */
export const setSystemMessageRecord = (recordId: string, status: number) =>
  call(endpoints.setSystemMessageRecord, { record_id: recordId, status });
