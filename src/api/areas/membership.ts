/*
 * Reads the user's wallet, card balances, membership and experience records. Only the membership
 * goes through `fill` into the shared `VipInfoProvider` holder; the other functions just return
 * the reply, some of them unwrapped to its `balance` or `list`.
 */
import { read } from '../../state/holder.ts';
import { VipInfoProvider } from '../../state/vip.ts';
import { call, fill } from '../call.ts';
import { endpoints } from '../endpoints.ts';

export const getWalletInfo = (type: number) => call(endpoints.getWalletInfo, { type });

export const getOnlineQualificationCardCount = async () =>
  (await call(endpoints.getOnlineQualificationCardCount, {})).balance;

export const getOfflineQualificationCardCount = async () =>
  (await call(endpoints.getOfflineQualificationCardCount, {})).balance;

export const getVipInfo = () =>
  fill(
    read(VipInfoProvider),
    () => call(endpoints.getVipInfo, {}),
    (membership, holder) => holder.initData(membership),
  );
export const getVipExpConfigList = () => call(endpoints.getVipExpConfigList, {});

export const getVipExpRecordList = async (page: number, pageSize: number) =>
  (await call(endpoints.getVipExpRecordList, { page, pageSize })).list;
