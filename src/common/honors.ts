const names = [
  ['头游之王', 'king_of_heads'],
  ['元老级玩家', 'veteran_player'],
  ['掼蛋之王', 'king_of_goudan'],
  ['巅峰挑战者', 'peak_challenger'],
  ['最佳搭档', 'best_partner'],
  ['官方赛冠军', 'official_champion'],
  ['官方赛亚军', 'official_runner_up'],
  ['官方赛季军', 'official_third_place'],
];

/** The honours of players. Medals of official matches are only ever shown to those who have them. */
export const HonorType = {
  getName: (code: number | null) => names[(code ?? 0) - 1]?.[0] ?? '未知',
  /** Status 1 is an honour obtained. */
  getIcon(code: number | null, status: number | null): string {
    const file = names[(code ?? 0) - 1]?.[1];
    if (!file) return 'assets/images/common/img_fail.png';
    const folder = status === 1 || code! > 5 ? 'obtained' : 'not_obtain';
    return `assets/images/main/scene_module/honor/${folder}/${file}.png`;
  },
} as const;
