/*
 * Makes two requests without input and hands on each reply whole.
 */
import { call } from '../call.ts';
import { endpoints } from '../endpoints.ts';

export const getFunctionInfo = () => call(endpoints.getFunctionInfo, {});
export const getAppLatestVersionInfo = () => call(endpoints.getAppLatestVersionInfo, {});
