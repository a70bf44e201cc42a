/*
 * Keeps track of which sections of the app are switched off and reports all of them with their
 * state, to the app as a status and to the controls as a flag.
 */
import type { Answers } from '../area.ts';
import type { World } from './index.ts';

/**
 * The order matters: ids are counted from it, so `home_section` is '1' and `mine_section` '5'.
 */
const sections = {
  home_section: '首页',
  union_community_section: '赛区赛馆',
  live_match_section: '现场大赛',
  online_section: '在线选拔',
  mine_section: '我的',
};
export type Section = keyof typeof sections;

export const seed = () => ({
  sectionsOff: [] as Section[],
});

export const answers = {
  getFunctionInfo: (world) =>
    Object.entries(sections).map(([key, title], i) => ({
      id: String(i + 1),
      key,
      title,
      status: world.sectionsOff.includes(key as Section) ? 1 : 2,
    })),
} satisfies Partial<Answers>;

export const controls = {
  sections: ({ sectionsOff }: World) =>
    Object.entries(sections).map(([key, title]) => ({
      key: key as Section,
      title,
      isOn: !sectionsOff.includes(key as Section),
    })),

  switchSection(world: World, section: Section, on: boolean) {
    // Removing first keeps a section from being listed twice when it is switched off again.
    world.sectionsOff = world.sectionsOff.filter((other) => other !== section);
    if (!on) world.sectionsOff.push(section);
  },
};
