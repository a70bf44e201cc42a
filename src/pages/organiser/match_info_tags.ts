/*
 * Sums up a template as a list of short labels for its card. `matchInfoTags` prepares each label,
 * picks and orders them by game type and then drops those that do not apply; `contentOf` builds
 * the one about deals and time.
 */
import { GameType, isOn, LevelCardType, noLimit, PerRoundMode, PlayerMatchType } from '../../common/enums.ts';
import type { MatchTemplateListItemData } from '../../models/managed_matches.ts';

/** What a template settles, in a word each. The first ones matter most. */
export function matchInfoTags(template: MatchTemplateListItemData): string[] {
  const { game_type, per_round_mode, total_round, player_match_type, level_card_type } = template;
  const mode = PerRoundMode.getName(per_round_mode, game_type);
  const rounds = `${total_round ?? 0}轮`;
  const rules = [contentOf(template), LevelCardType.getName(level_card_type)];
  const tribute = isOn(template.pay_tribute_switch) && '进贡';
  const realName = isOn(template.real_auth_switch) && '实名认证';
  const signIn = isOn(template.sign_switch) && '签到';
  // Each game type has its own order and selection; one that is not listed gets rounds, rules,
  // real name and sign-in, but neither mode nor tribute.
  const tags = {
    [GameType.fourPersonIndividual]: [PlayerMatchType.getName(player_match_type), mode, ...rules, tribute, realName],
    [GameType.singlePlayerPoints]: [mode, rounds, ...rules, tribute, realName, signIn],
    [GameType.doubleTeams]: [mode, rounds, ...rules, tribute, realName, signIn],
  }[game_type ?? 0] ?? [rounds, ...rules, realName, signIn];
  // A switch that is off leaves `false` behind, and a name may be empty; neither may become a tag.
  return tags.filter((tag) => typeof tag === 'string' && tag !== '') as string[];
}

/** "过A / 不限副数 / 30分钟" */
function contentOf({ per_round_mode, per_over_option, per_round_count, per_round_time }: MatchTemplateListItemData) {
  const deals = per_round_count === noLimit ? '不限副数' : `${per_round_count ?? 0}副`;
  // Seconds are rounded up to whole minutes: 1800 gives 30, 1810 gives 31.
  const time = per_round_time === noLimit ? '不限时间' : `${Math.ceil((per_round_time ?? 0) / 60)}分钟`;
  if (per_round_mode === PerRoundMode.perRoundOver) return `过${per_over_option ?? ''} / ${deals} / ${time}`;
  // Only the two modes that play to an ace mention the time; for the rest the number of deals is
  // enough.
  return per_round_mode === PerRoundMode.overA ? `${deals} / ${time}` : deals;
}
