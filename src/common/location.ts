import gcoord from 'gcoord';
import { type Position, platform, type Stop } from '../platform/index.ts';

/** In degrees of BD-09, the coordinates of the maps that the platform uses. */
export type KtPosition = Position;

type Listener = {
  onPosition(position: KtPosition): void;
  onError(error: Error): void;
  /** Not after one's own stop. */
  onEnd(): void;
};

const noPosition = () => new Error('获取到无效的定位信息');

/** All listeners share one series. It ends with the last of them. */
const listeners = new Set<Listener>();
let stopSeries: Stop | undefined;

export const KtLocationUtil = {
  isLocationServiceEnabled: () => platform.location.isEnabled(),
  checkPermission: () => platform.location.permission(),
  requestPermission: () => platform.location.requestPermission(),
  openAppSettings: () => platform.openSettings(),
  openLocationSettings: () => platform.location.openSettings(),

  /** The position of now. It fails where the phone can't tell it within ten seconds. */
  async singleLocation(): Promise<KtPosition> {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let stop = () => {};
    try {
      return await new Promise((resolve, reject) => {
        timer = setTimeout(() => reject(new Error('获取定位超时')), 10_000);
        stop = platform.location.watch(
          (position) => (position ? resolve(toBaidu(position)) : reject(noPosition())),
          (cause) => reject(new Error('启动定位失败', { cause })),
        );
      });
    } finally {
      clearTimeout(timer);
      stop();
    }
  },

  /** Positions from now on, until it is stopped or fails. */
  seriesLocation(listener: Listener): Stop {
    listeners.add(listener);
    stopSeries ??= platform.location.watch(
      (position) => {
        for (const { onPosition, onError } of [...listeners])
          if (position) onPosition(toBaidu(position));
          else onError(noPosition());
      },
      (cause) => {
        const told = [...listeners];
        endSeries();
        for (const { onError, onEnd } of told) {
          onError(new Error('启动连续定位失败', { cause }));
          onEnd();
        }
      },
    );
    return () => {
      if (listeners.delete(listener) && listeners.size === 0) endSeries();
    };
  },
};

function endSeries(): void {
  stopSeries?.();
  stopSeries = undefined;
  listeners.clear();
}

function toBaidu({ latitude, longitude }: Position): KtPosition {
  const place = gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.BD09);
  // More decimals would tell less than the width of a hand.
  const [east, north] = place.map((degrees) => Number(degrees.toFixed(6)));
  return { latitude: north, longitude: east };
}
