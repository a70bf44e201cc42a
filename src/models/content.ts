/*
 * Describes how videos, banners, news, backgrounds, live streams and match pictures are read from
 * the server's JSON. Each record is a decoder and, under the same name, the type it yields. Any
 * key may be absent and is then null, so readers have to expect null everywhere, while a value of
 * the wrong kind makes `decode` throw.
 */
import { int, list, type Model, record, text, time } from './fields.ts';

export type VideoListItemData = Model<typeof VideoListItemData>;
export const VideoListItemData = record({
  title: text,
  type: list(int), // `VideoType`
  image: text,
  duration: text,
  memo: text,
  view_count: int,
  update_time: int,
  speaker: text,
  tags: list(text),
  start_time: int,
  id: int,
  like_count: int,
});

export type VideoDetailData = Model<typeof VideoDetailData>;
/**
 * The keys of `VideoListItemData` with `video` and `video_points` added, so a detail can be read
 * on as a list item.
 */
export const VideoDetailData = record({
  title: text,
  type: list(int),
  image: text,
  video: text,
  duration: text,
  video_points: int,
  memo: text,
  view_count: int,
  update_time: int,
  speaker: text,
  tags: list(text),
  start_time: int,
  id: int,
  like_count: int,
});

/** The article behind a banner. */
export type BannerExt = Model<typeof BannerExt>;
export const BannerExt = record({
  type: text,
  image: text,
  start_time: int,
  update_time: int,
  create_time: int,
  view_count: int,
  tag: text,
  id: int,
  title: text,
  description: text,
  html_url: text,
  share_url: text,
});

export type BannerData = Model<typeof BannerData>;
/**
 * Without an article `ext` itself is null, not a record full of nulls.
 */
export const BannerData = record({
  image: text,
  redirect_type: int, // `BannerTarget`
  target: text, // the address, or the video's id
  title: text,
  type: int,
  id: int,
  ext: BannerExt,
});

export type GetNewsListData = Model<typeof GetNewsListData>;
/**
 * The same keys as `BannerExt`, in another order.
 */
export const GetNewsListData = record({
  type: text,
  image: text, // without a host, it is on the CDN
  start_time: int,
  view_count: int,
  update_time: int,
  create_time: int,
  tag: text,
  id: int,
  title: text,
  description: text,
  html_url: text,
  share_url: text,
});

/** What a web page sends when it is shared. */
export type ShareWebPageData = {
  /**
   * No decoder stands behind this type and its texts can't be null, so whoever fills it from a
   * record must replace nulls first.
   */
  shareUrl: string;
  image: string;
  title: string;
  description: string;
};

/** A picture that a venue may choose as its background. */
export type BackGroundData = Model<typeof BackGroundData>;
export const BackGroundData = record({
  title: text,
  image: text,
  create_time: int,
  id: int,
});

export type LiveStreamListItemData = Model<typeof LiveStreamListItemData>;
/**
 * Here `update_time` is an ISO text that becomes a Date; in the other records it is a whole
 * number.
 */
export const LiveStreamListItemData = record({
  _id: int,
  title: text,
  image: text,
  rtmp_url: text,
  hls_url: text,
  rtsp_url: text,
  memo: text,
  update_time: time,
  liveStreamListItemDataId: int,
});

/** The best moments of a match, in pictures. */
export type WonderfulFreezeByMatchData = Model<typeof WonderfulFreezeByMatchData>;
/**
 * Either list may be null as a whole, but a null among its texts refuses the record.
 */
export const WonderfulFreezeByMatchData = record({
  images: list(text),
  start_time: int,
  end_time: int,
  online_status: int,
  background_color: text,
  match_id: int,
  match_title: text,
  view_count: int,
  order: int,
  update_time: int,
  create_time: int,
  image: list(text), // the cover
  id: int,
});
