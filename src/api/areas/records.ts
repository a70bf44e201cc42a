/*
 * Adds, removes and lists teammates. Both changes give `changeOnce` a check that reads the list
 * anew, so that the server's list decides and not what was sent.
 */
import { TeammateManagementEvent } from '../../common/events.ts';
import { call, changeOnce } from '../call.ts';
import { endpoints } from '../endpoints.ts';

const isTeammate = async (userId: number) =>
  (await getTeammateList(1, 9999)).some(({ teammate_user_id }) => teammate_user_id === userId);

/**
 * The check reads the list once for each id: for 3 and 5 that is two requests, and both users must
 * be found.
 */
export const addTeammate = (...userIds: number[]) =>
  changeOnce(
    endpoints.addTeammate,
    { teammate_user_id: userIds.join(',') },
    async () => (await Promise.all(userIds.map(isTeammate))).every(Boolean),
    TeammateManagementEvent,
  );

export const delTeammate = (userId: number) =>
  changeOnce(
    endpoints.delTeammate,
    { teammate_user_id: userId },
    async () => !(await isTeammate(userId)),
    TeammateManagementEvent,
  );

export const getTeammateList = async (page: number, pageSize: number) =>
  (await call(endpoints.getTeammateList, { page, pageSize })).list;
