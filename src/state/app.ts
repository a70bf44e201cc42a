import type { MatchDeviceInfo } from '../models/account.ts';
import type { FunctionInfoItemData } from '../models/replies.ts';
import { Holder } from './holder.ts';

const sections = {
  mine_section: 'mineSection',
  home_section: 'homeSection',
  live_match_section: 'liveMatchSection',
  union_community_section: 'unionCommunitySection',
  online_section: 'onlineSection',
} as const;

/** The server's switches: a section of the app is shown while its field holds 2. */
export class AppFuncSwitchProvider extends Holder<AppFuncSwitchProvider> {
  mineSection: number | null = null;
  homeSection: number | null = null;
  liveMatchSection: number | null = null;
  unionCommunitySection: number | null = null;
  onlineSection: number | null = null;

  initData(items: FunctionInfoItemData[]): void {
    for (const { key, status } of items) {
      if (key !== null && Object.hasOwn(sections, key)) this.set({ [sections[key as keyof typeof sections]]: status });
    }
  }
}

/** The match that a seat device is bound to. */
export class ProLoginInfoProvider extends Holder<ProLoginInfoProvider> {
  matchId: number | null = null;
  seatId: number | null = null;
  deviceId: string | null = null;

  initData(binding: MatchDeviceInfo | null): void {
    this.set({
      matchId: binding?.match_id ?? null,
      seatId: binding?.seat_id ?? null,
      deviceId: binding?.device_id ?? null,
    });
  }
}

type SeatedPlayer = {
  /** A seat code. */
  sidReal: number | null;
  teamId: number | null;
  teamName: string | null;
  uid: string | null;
  icon: string | null;
  name: string | null;
};
const nobody: SeatedPlayer = {
  sidReal: null,
  teamId: null,
  teamName: null,
  uid: null,
  icon: null,
  name: null,
};

/** Who sits at a seat device, now and in the round before. */
export class UserLoginDeviceProvider extends Holder<UserLoginDeviceProvider> {
  current = nobody;
  previous = nobody;

  initCurrentData = (current = nobody) => this.set({ current });

  /**
   * The match goes on to its next round: the player now seated becomes the former one, at the seat of that code. Without
   * one (0) there is nothing to tell.
   */
  initPreviousData(seatCode: number): void {
    this.set({ previous: seatCode ? { ...this.current, sidReal: seatCode } : nobody });
  }

  clearAll(): void {
    this.set({ current: nobody, previous: nobody });
  }
}

export class UserLoginDeviceStateProvider extends Holder<UserLoginDeviceStateProvider> {
  /** Whether the seat device is logged in on the game channel. */
  loginState = false;
  setLoginState = (loginState: boolean) => this.set({ loginState });
  /** Somebody plays here, and the table has lost its line. */
  isCutOff = false;
  setCutOff = (isCutOff: boolean) => this.set({ isCutOff });
}
