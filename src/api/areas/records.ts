import { TeammateManagementEvent } from '../../common/events.ts';
import { call, change } from '../call.ts';
import { endpoints } from '../endpoints.ts';

export const addTeammate = (...userIds: number[]) =>
  change(endpoints.addTeammate, { teammate_user_id: userIds.join(',') }, TeammateManagementEvent);

export const delTeammate = (userId: number) =>
  change(endpoints.delTeammate, { teammate_user_id: userId }, TeammateManagementEvent);

export const getTeammateList = async (page: number, pageSize: number) =>
  (await call(endpoints.getTeammateList, { page, pageSize })).list;
