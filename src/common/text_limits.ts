import { characters, firstCharacters } from './format.ts';

/**
 * How many characters a text for other people may have, by the server's name of the text. The fields in which people
 * write take no more, and the development back end refuses longer texts.
 */
export const textLimits = {
  /** Of a match, a venue or a zone. */
  title: 60,
  address: 100,
  /** Each of those who hold a match. */
  organizer: 50,
  /** Of a prize. */
  name: 50,
  /** What a venue or zone says about itself. */
  memo: 500,
  rule_explain: 500,
  score_rule: 500,
  team_name: 50,
  intro: 50,
  real_name: 50,
  id_card: 50,
  remark: 50,
  msg_content: 200,
};
export type LimitedText = keyof typeof textLimits;

/** A venue begins with little. Who runs it can say more later. */
export const newVenueLimits = { title: 15, memo: 40 };

/** What people call these texts. */
const titles: Record<LimitedText, string> = {
  title: '名称',
  address: '地址',
  organizer: '主办单位',
  name: '奖品名称',
  memo: '简介',
  rule_explain: '规则说明',
  score_rule: '计分规则',
  team_name: '团队名称',
  intro: '个人简介',
  real_name: '姓名',
  id_card: '证件号码',
  remark: '备注',
  msg_content: '消息内容',
};

/** Why a text can't be taken, or an empty text. A form has many, so it says which one is meant. */
export const whyTooLong = (name: LimitedText, text: string): string =>
  characters(text).length > textLimits[name] ? `${titles[name]}过长，最多${textLimits[name]}个字` : '';

/** For what the app fills in itself: as much of a name as leaves room for its ending. */
export const fitText = (limit: number, text: string, ending = ''): string =>
  firstCharacters(text, limit - ending.length) + ending;
