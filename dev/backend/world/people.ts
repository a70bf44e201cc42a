import { RealAuth } from '../../../src/common/enums.ts';
import type { World } from '../areas/index.ts';
import type { User } from './accounts.ts';
import { refuse } from './area.ts';

/** Somebody as everybody may know them. */
export type Player = { uid: number; nick: string; icon: string };

export const toPlayer = ({ user_id: uid, mnick: nick, micon: icon }: User): Player => ({ uid, nick, icon });

export const findUser = (world: World, uid: number | undefined): User | undefined =>
  world.users.find(({ user_id }) => user_id === uid);

/** Whom a control means. */
export const byTel = (world: World, tel: string): User =>
  world.users.find((user) => user.tel === tel) ?? refuse(-1, `Nobody has the number ${tel}`);

/** A user, or one of the many people who only play: nobody keeps them, as their number tells who they are. */
export function playerOf(world: World, uid: number): Player {
  const user = findUser(world, uid);
  if (user) return toPlayer(user);
  if (uid < firstPerson) return { uid, nick: '已注销用户', icon: '1' };
  const { number, first, second } = mixOf(uid);
  return {
    uid,
    nick: places[first] + titles[second] + (number % 29 === 11 ? '（周末才有空，来南京打两副）' : ''),
    icon: number % 41 === 25 ? '' : String((number % 20) + 1),
  };
}

export const firstPerson = 20_001;
const lastPerson = 49_999;

/** Whoever is looked for by number or phone number: a user, or one of the others. */
export function findPerson(world: World, keyword: string | number): Person | undefined {
  const text = String(keyword);
  const user = world.users.find(({ user_id, tel }) => text === tel || text === String(user_id));
  const uid = Number(text.length === 11 ? text.replace(/^139/, '') : text);
  if (user || !(uid >= firstPerson && uid <= lastPerson)) return user;
  const { nick: mnick, icon: micon } = playerOf(world, uid);
  const { tel, real_auth } = detailsOf(world, uid);
  return { user_id: uid, area_code: '86', tel, mnick, micon, mname: realNameOf(world, uid), real_auth };
}
export type Person = Pick<User, 'user_id' | 'area_code' | 'tel' | 'mnick' | 'micon' | 'mname' | 'real_auth'>;

function mixOf(uid: number) {
  const number = uid - firstPerson;
  return { number, first: number % 24, second: (number * 7 + Math.floor(number / 24)) % 24 };
}

/** The name that somebody has proved, if any. It is only for those to whom a page shows it. */
export function realNameOf(world: World, uid: number): string {
  const user = findUser(world, uid);
  if (user || uid < firstPerson) return user?.real_auth === RealAuth.proved ? user.mname : '';
  const { first, second } = mixOf(uid);
  return surnames[first] + givenNames[second];
}

/** What they have told the platform of themselves. They come from Jiangsu, some from Anhui next to it. */
export function detailsOf(world: World, uid: number) {
  const user = findUser(world, uid);
  return {
    tel: user?.tel ?? `139${String(uid).padStart(8, '0')}`,
    real_auth: user?.real_auth ?? (uid % 3 === 1 ? RealAuth.none : RealAuth.proved),
    ...homeOf(uid),
  };
}

/** The country and the province, as a document names them. */
export const homeOf = (uid: number) => ({ mcountry: 156, mprovince: uid % 5 ? 320_000 : 340_000 });

/** Teams are called after where they play, and the second one from there says so. */
export const teamName = (index: number) =>
  `${places[index % 24]}${['', '二', '三', '四', '五'][Math.floor(index / 24)] ?? Math.floor(index / 24) + 1}队`;

const surnames = [...'陈李张王刘杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢'];
const givenNames = (
  '建国 秀英 志强 丽华 海波 晓燕 文彬 桂芳 立新 玉兰 永明 淑珍 ' +
  '国庆 小梅 德胜 春梅 卫东 雪琴 嘉伟 红霞 振宇 美玲 学军 思远'
).split(' ');
const places = (
  '玄武湖 夫子庙 莫愁湖 鸡鸣寺 燕子矶 栖霞山 瘦西湖 太湖边 洪泽湖 大运河 老城南 新街口 ' +
  '狮子桥 中华门 紫金山 长江边 白马湖 金鸡湖 平江路 西津渡 云龙湖 花果山 狼山下 溱潼镇'
).split(' ');
const titles = (
  '老王 小陈 钓鱼人 炸弹手 慢半拍 茶客 阿福 铁搭档 二游 票友 夜猫子 老中医 ' +
  '快出牌 不服输 大表哥 同花顺 老班长 出租车 张老师 好牌友 小旋风 三带二 老船长 广场舞'
).split(' ');
