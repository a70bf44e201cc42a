/*
 * Reads banners, news, videos, live streams and highlights from the server. Arguments become
 * request fields, and where a reply wraps its entries in `list`, callers get the bare array. Two
 * functions share one endpoint through `wonderfulList`, each with its own type and its own
 * description of the reply.
 */
import { InformationType, type VideoType } from '../../common/enums.ts';
import { WonderfulFreezeByMatchData } from '../../models/content.ts';
import { any, entries, type Field, list } from '../../models/fields.ts';
import { call } from '../call.ts';
import { endpoints } from '../endpoints.ts';

/** The match that the platform puts forward. */
export const getOfficialMatchInfo = () => call(endpoints.getOfficialMatchInfo, {});

export const getBannerList = async () => (await call(endpoints.getBannerList, { type: 1 })).list;

export const getNewsList = async (
  type: InformationType,
  page: number,
  pageSize: number,
  { tag }: { tag?: string } = {},
) => (await call(endpoints.getNewsList, { page, pageSize, type, tag })).list;

export const getNewListGroupByTag = () => call(endpoints.getNewListGroupByTag, { type: InformationType.hotInfomation });

export const getVideoList = async (page: number, pageSize: number, type: VideoType) =>
  (await call(endpoints.getVideoList, { page, pageSize, type })).list;

export const getVideoDetail = (id: number) => call(endpoints.getVideoDetail, { id: String(id) });

export const getLiveStreamList = async (page: number, pageSize: number) =>
  (await call(endpoints.getLiveStreamList, { page, pageSize })).list;

/** The addresses of a few pictures. */
export async function getWonderfulListByImage(): Promise<string[]> {
  // Type 1 replies with a bare array, type 2 with an object around it. The entries are read as
  // `any`, so the filter below is what guarantees strings.
  const pictures = await wonderfulList(1, 4, 1, list(any));
  return pictures.filter((picture) => typeof picture === 'string');
}

export const getWonderfulListByMatch = async (page: number, pageSize: number) =>
  (await wonderfulList(page, pageSize, 2, entries({ list: list(WonderfulFreezeByMatchData) }))).list;

/**
 * `reply` has to come after the spread, since it replaces the one that the endpoint may bring
 * along.
 */
const wonderfulList = <T>(page: number, pageSize: number, type: number, reply: Field<T>) =>
  call({ ...endpoints.getWonderfulList, reply }, { page, pageSize, type });
