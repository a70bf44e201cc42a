import { KtAudio } from '../common/audio.ts';
import { SharedPreferencesWithExpiry } from '../common/expiring.ts';
import { characters } from '../common/format.ts';
import { RegionUtil } from '../models/region.ts';
import { platform } from '../platform/index.ts';

/** What the first pages can do without, started once they are there. */
export async function initData(): Promise<void> {
  void platform.patches?.confirm();
  void KtAudio.instance;
  void SharedPreferencesWithExpiry.clearExpired();
  characters(''); // the first count takes its time, and a tap on a tab shouldn't wait for it
  // The text font comes in small slices, of which a phone loads what it shows.
  await import('@fontsource-variable/noto-sans-sc/wght.css');
  await RegionUtil.getData();
}
