import type { View } from '../../common/view.ts';
import type { UnreadMsgCountData } from '../../models/messages.ts';
import { read } from '../../state/holder.ts';
import { UnreadMsgCountProvider } from '../../state/messages.ts';
import { call } from '../call.ts';
import { endpoints } from '../endpoints.ts';

export async function getUnreadCount(view: View): Promise<UnreadMsgCountData> {
  const counts = await call(endpoints.getUnreadCount, {});
  if (view.mounted) read(UnreadMsgCountProvider).initData(counts);
  return counts;
}

export const getSystemMessageGroupList = () => call(endpoints.getSystemMessageGroupList, {});

export const getSystemMessageList = async (messageGroup: number, page: number, pageSize: number) =>
  (await call(endpoints.getSystemMessageList, { message_group: messageGroup, page, pageSize })).list;

/** One message, or all of a group. */
export const setSystemMessageRead = ({ recordId, messageGroup }: { recordId?: string; messageGroup?: number }) =>
  call(endpoints.setSystemMessageRead, { record_id: recordId, message_group: messageGroup?.toString() });

/** What the user answered to a message that asks something. */
export const setSystemMessageRecord = (recordId: string, status: number) =>
  call(endpoints.setSystemMessageRecord, { record_id: recordId, status });
