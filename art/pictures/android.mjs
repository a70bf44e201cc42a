import { backdrop, mark, picture } from '../kit.mjs';
import { color } from '../palette.mjs';

const inPackage = (name) => `../../../android/app/src/main/res/mipmap-xxxhdpi/${name}`;

/** The app among the phone's others. The system cuts the icon out, and takes its front for the launch picture too. */
export default {
  [inPackage('ic_launcher_foreground.png')]: picture(108, 108, mark(34.6, 32, 44), { scale: 4 }),
  // Android 7 cuts nothing.
  [inPackage('ic_launcher.png')]: picture(
    48,
    48,
    `<clipPath id="edge"><rect x="2" y="2" width="44" height="44" rx="10"/></clipPath>
     <g clip-path="url(#edge)">${backdrop(48, 48, ['#39424D', color.page], { shapes: false })}</g>${mark(12.9, 11.5, 25)}`,
    { scale: 4 },
  ),
};
