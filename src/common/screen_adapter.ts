import { logger } from './logger.ts';

const designWidth = 360;
const designHeight = 800;

/** The phone's own size. The frame of the development phone tells it, as `screen` there is the whole monitor. */
function screenSize(): { width: number; height: number } {
  const [, width, height] = /^(\d+)x(\d+)$/.exec(new URLSearchParams(location.search).get('screen') ?? '') ?? [];
  const sides = width ? [Number(width), Number(height)] : [screen.width, screen.height];
  return { width: Math.min(...sides), height: Math.max(...sides) };
}

/**
 * Makes one CSS pixel one design pixel, on every screen: phones keep their pixels, from 600 px of width on everything
 * grows. The scale is worked out once and holds for the whole run, whichever way the phone is turned.
 */
export const ScreenAdapter = {
  scale: 1,
  screenWidth: designWidth,
  screenHeight: designHeight,

  /** Whether this is a large screen. */
  get isUsed(): boolean {
    return ScreenAdapter.screenWidth >= 600;
  },

  init(): void {
    const { width, height } = screenSize();
    if (height === 0) {
      logger.error('_ScreenAdapter: the screen has no height');
      return;
    }
    ScreenAdapter.screenWidth = width;
    ScreenAdapter.screenHeight = height;
    if (ScreenAdapter.isUsed) ScreenAdapter.scale = (width * designHeight) / (height * designWidth);
    const { scale } = ScreenAdapter;
    // A width that is surely too small: the browser then works it out anew for each way the phone is held. Without any,
    // Android's web view would take that of the unscaled page.
    document
      .querySelector('meta[name=viewport]')
      ?.setAttribute('content', `width=1, initial-scale=${scale}, minimum-scale=${scale}, maximum-scale=${scale}`);
    logger.debug(`_ScreenAdapter screenWidth: ${width}, _scale: ${scale}`);
  },
};

/** How many of the screen's own pixels a design pixel has, for canvases and requested pictures. */
export const pixelRatio = () => devicePixelRatio * (window.visualViewport?.scale ?? 1);
