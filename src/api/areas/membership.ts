import type { View } from '../../common/view.ts';
import { call } from '../call.ts';
import { endpoints } from '../endpoints.ts';

export const getWalletInfo = (type: number) => call(endpoints.getWalletInfo, { type });

export const getOnlineQualificationCardCount = async () =>
  (await call(endpoints.getOnlineQualificationCardCount, {})).balance;

export const getOfflineQualificationCardCount = async () =>
  (await call(endpoints.getOfflineQualificationCardCount, {})).balance;

export const getVipInfo = (_view: View) => call(endpoints.getVipInfo, {});
export const getVipExpConfigList = () => call(endpoints.getVipExpConfigList, {});

export const getVipExpRecordList = async (page: number, pageSize: number) =>
  (await call(endpoints.getVipExpRecordList, { page, pageSize })).list;
