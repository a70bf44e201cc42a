/*
 * Makes up the content of the home pages: banners, news, videos, live streams and highlights.
 * Apart from banners that a control has set, the lists are computed anew for each request from an
 * item's index, the world's clock and, for highlights, its past matches. So the same index gives
 * the same item, while its times move along with the clock. Lists pass through one switch that can
 * empty them, and the longer ones are then cut into pages.
 */
import { BannerTarget, VideoType } from '../../../src/common/enums.ts';
import type { BannerData } from '../../../src/models/content.ts';
import { matchOf } from '../match/opening.ts';
import { type Answers, type Caller, refuse } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { page } from '../world/paging.ts';
import type { World } from './index.ts';

/**
 * Every field may be left out, in ext too, so that a control can show the app an incomplete
 * banner.
 */
type Banner = Partial<Omit<BannerData, 'ext'>> & { ext?: Partial<NonNullable<BannerData['ext']>> };

export const seed = () => ({
  content: {
    /** Nothing has been published: every list of content is empty. */
    isEmpty: false,
    /** Shown in place of the usual ones. */
    banners: null as Banner[] | null,
  },
  newsCount: 168,
});

export const answers = {
  // Only null falls back to the usual banners. An empty array set by a control stays empty.
  getBannerList: (world, { home }) => ({ list: shown(world, world.content.banners ?? banners(home)) }),

  getNewsList(world, { home, input }) {
    // Without a tag in the request all articles are wanted.
    const wanted = news(world, home).filter(({ tag }) => !input.tag || tag === input.tag);
    return { list: page(shown(world, wanted), input) };
  },
  getNewListGroupByTag(world, { home }) {
    const all = news(world, home);
    // A Set keeps the order of first appearance, so the tag of the newest article leads. With 168
    // articles there are five tags, as two of the six stories share one, and the reply holds 20
    // articles.
    const tags = [...new Set(all.map(({ tag }) => tag))];
    return shown(
      world,
      tags.flatMap((tag) => all.filter((item) => item.tag === tag).slice(0, 4)),
    );
  },

  getVideoList(world, { input }) {
    const wanted = videos(world).filter(({ type }) => (type as number[]).includes(input.type));
    return { list: page(shown(world, wanted), input) };
  },
  getVideoDetail(world, { input, home }) {
    // Ids are numbers here and text in the request, hence the conversion. The detail differs from
    // the list entry by the full address of the file.
    const video = videos(world).find(({ id }) => String(id) === input.id);
    return video ? { ...video, video: `${home}/cdn/content/${video.file}` } : refuse(-1, '视频不存在');
  },

  getLiveStreamList(world, { input }) {
    // Streams lie 9e7 ms, or 25 hours, apart. Cities repeat after 12 and rounds after 6: i = 13
    // gives the second city and round 2.
    const streams = Array.from({ length: 26 }, (_, i) => ({
      _id: i + 1,
      title: `${cities[i % cities.length]}站 第${(i % 6) + 1}轮 主桌直播`,
      image: cover(i + 2),
      memo: i % 5 ? '今晚七点，解说与裁判同台' : '',
      hls_url: '',
      update_time: new Date(now(world) - i * 9e7).toISOString(),
    }));
    return { list: page(shown(world, streams), input) };
  },

  getWonderfulList(world, { input }) {
    const matches = highlights(world);
    // The shape of the reply depends on the type: 1 gets a bare page of single pictures from all
    // matches, the others get matches wrapped in a list.
    if (input.type !== 1) return { list: page(shown(world, matches), input) };
    return page(
      shown(
        world,
        matches.flatMap(({ images }) => images),
      ),
      input,
    );
  },

  getOfficialMatchInfo(world) {
    if (!world.featuredMatch) return {};
    const { match } = matchOf(world, world.featuredMatch);
    const { id, title, match_type, address, organizer, poster } = match;
    // Match times are in seconds and Date wants milliseconds. The default catches undefined and
    // the test catches null, so a missing time doesn't turn into a day in 1970. The day is that of
    // UTC.
    const dayOf = (seconds: number | null = 0) => (seconds ? new Date(seconds * 1000).toISOString().slice(0, 10) : '');
    const [start_time, end_time] = [dayOf(match.start_time), dayOf(match.end_time)];
    return { id, title, match_type, start_time, end_time, address, organizer: organizer?.join('、'), poster };
  },
} satisfies Partial<Answers>;

export const controls = {
  content: ({ content }: World) => content,

  emptyContent(world: World, isEmpty: boolean) {
    // Only the flag changes. The number of news and the banners that were set are still there when
    // it is cleared.
    world.content.isEmpty = isEmpty;
  },
  /** Every sixth of them has the same tag. */
  setNewsCount(world: World, count: number) {
    world.newsCount = count;
  },
  /** Null brings the usual ones back. */
  setBanners(world: World, banners: Banner[] | null) {
    world.content.banners = banners;
  },
};

const shown = <T>(world: World, list: T[]) => (world.content.isEmpty ? [] : list);
/**
 * Eight covers take turns: i = 7 gives cover-8, and i = 8 starts again at cover-1.
 */
const cover = (i: number) => `/content/cover-${(i % 8) + 1}.webp`;
/**
 * In whole seconds. Days may be a fraction, as the news has them.
 */
const daysAgo = (world: World, days: number) => Math.trunc(now(world) / 1000 - days * 86_400);
const article = (home: Caller['home'], title: string) => `${home}/dist/article.html?title=${encodeURIComponent(title)}`;

/** Pictures of the tournaments that are over: first a dozen, then a single one, then some of which one is lost. */
function highlights({ pastMatches }: World) {
  const picture = (i: number) => `/content/highlight-${(i % 12) + 1}.webp`;
  return pastMatches.map(({ id, title, start_time }, i) => {
    // From the fourth match on there are 2 to 8 pictures: i = 3 gives 2 + 15 % 7 = 3, and i = 4
    // gives 2 + 20 % 7 = 8.
    const count = [12, 1, 5][i] ?? 2 + ((i * 5) % 7);
    // Each match starts at another picture and wraps round after the twelfth: i = 2 starts at 10 -
    // 2 = 8 and shows highlights 9, 10, 11, 12 and 1.
    const images = Array.from({ length: count }, (_, n) => picture(i * 5 - (i % 3) + n));
    // The second picture is the lost one, so the match's own image, which is the first, still
    // loads.
    if (i === 2) images[1] = '/content/lost.webp';
    return {
      id: i + 1,
      match_id: id,
      match_title: title,
      image: images.slice(0, 1),
      images,
      start_time,
      end_time: start_time + 8 * 3600,
      view_count: 3200 - i * 97,
      background_color: ['#1f6b4a', '#2e4a66', '#7a2e35'][i % 3],
    };
  });
}

/** One of every kind. */
function banners(home: Caller['home']): Banner[] {
  const title = '找到你身边的牌友';
  const share_url = article(home, title);
  return [
    { redirect_type: BannerTarget.liveMatches, title: '一起掼蛋' },
    { redirect_type: BannerTarget.onlineMatches, title: '在线选拔' },
    {
      redirect_type: BannerTarget.sharedWebPage,
      title: '赛馆赛区',
      target: share_url,
      ext: { title, description: '赛馆与赛区', image: cover(2), share_url },
    },
    { redirect_type: BannerTarget.video, title: '名局回顾', target: '1005' },
    { redirect_type: BannerTarget.webPage, title: '新手入门', target: article(home, '十分钟学会掼蛋') },
  ].map((banner, i) => ({ ...banner, id: i + 1, image: `/content/banner-${i + 1}.webp` }));
}

const cities = ['南京', '淮安', '苏州', '上海', '杭州', '合肥', '成都', '广州', '北京', '武汉', '西安', '长沙'];
const stories: [tag: string, title: (city: string) => string, description: string][] = [
  ['官方公告', (city) => `${city}站报名通道开放，名额先到先得`, '现场签到，自带搭档'],
  ['赛场快讯', (city) => `${city}队连过三级，最后一副牌才定胜负`, '一张红心配改变了局面'],
  ['掼蛋学堂', (city) => `从${city}公开赛看贡牌：什么时候该留大王`, '三个例子讲清楚'],
  ['官方赛事', (city) => `${city}掼蛋团体赛决赛名单公布`, '八支队伍，两天，一座奖杯'],
  ['赛馆故事', (city) => `${city}老城里的一间赛馆，周三晚上总是坐满`, '馆主说，牌桌是最短的距离'],
  ['赛场快讯', (city) => `裁判手记：${city}站的一次申诉是怎么处理的`, '规则写得清楚，话也要说得清楚'],
];

/** Articles, the newest first; among them a very long title, one without a picture, and one that is lost. */
function news(world: World, home: Caller['home']) {
  // Ids count down from 5000 with age, so an article keeps its id when the number of news changes.
  return Array.from({ length: world.newsCount }, (_, i) => {
    const [tag, write, description] = stories[i % stories.length];
    // Steps of 5 through 12 cities reach each city before one comes again. Together with the six
    // stories, titles repeat after 12 articles: i = 1 and i = 13 both pair the second story with
    // the sixth city.
    const title = write(cities[(i * 5) % cities.length]);
    // One article every 0.7 days: the one at i = 10 is a week old.
    const time = daysAgo(world, i * 0.7);
    return {
      id: 5000 - i,
      type: '8',
      tag,
      title: i === 3 ? `${title}；另附全部场次、座位安排、裁判名单、交通与住宿说明，以及赛后颁奖的时间地点` : title,
      description,
      image: i === 4 ? null : i === 5 ? '/content/lost.webp' : cover(i),
      start_time: time,
      create_time: time,
      update_time: time,
      view_count: 120 + ((i * 7919) % 9000),
      html_url: article(home, title),
      share_url: i % 4 ? article(home, title) : '',
    };
  });
}

const lessons = [
  ['顺子：五张连续的牌', 'straight', 'mp4'],
  ['三带二怎么带才不亏', 'fullhouse', 'mp4'],
  ['三连对，拆还是不拆', 'tube', 'mp4'],
  ['钢板：两个连续的三张', 'plate', 'mp4'],
  ['同花顺大过五张炸弹', 'flush', 'm3u8'],
  ['第一颗炸弹什么时候出', 'bomb', 'mp4'],
  ['手机竖着拍的一局', 'upright', 'mp4'],
];

function videos(world: World) {
  const { videoRecommendation, dynamicMoments, highlightReviews, teachingVideos, recommendedForYou } = VideoType;
  return Array.from({ length: 70 }, (_, i) => {
    const [title, name, ending] = lessons[i % lessons.length];
    // The seven lessons come round ten times. The first round has plain titles; i = 7 is the first
    // lesson again, marked as its second part.
    const round = Math.trunc(i / lessons.length);
    // The video banner's target 1005 is the entry at i = 4, so that id has to stay in this range.
    // A video can have several types: i = 1 is in teaching, recommendation, highlights and
    // recommended, i = 0 only in the first two.
    return {
      id: 1001 + i,
      title: round ? `${title}（第${round + 1}讲）` : title,
      type: [
        teachingVideos,
        ...(i < 12 ? [videoRecommendation] : []),
        ...(i % 3 === 1 ? [highlightReviews] : []),
        ...(i % 10 === 2 ? [dynamicMoments] : []),
        ...(i % 2 ? [recommendedForYou] : []),
      ],
      image: `/content/${name}.webp`,
      file: `${name}.${ending}`,
      duration: '00:08',
      memo: '牌面、出法和常见的错误，一副牌讲完。看完可以到练习场试一试。',
      view_count: 86_000 - i * 913,
      like_count: 900 - i * 7,
      speaker: ['陈教练', '林裁判', ''][i % 3],
      tags: i % 4 === 3 ? [] : ['掼蛋学堂', '牌型', '新手'],
      start_time: daysAgo(world, i * 2),
      update_time: daysAgo(world, i * 2),
    };
  });
}
