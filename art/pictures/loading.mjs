import { picture, suit } from '../kit.mjs';
import { color } from '../palette.mjs';

/** 27 frames of 50 ms: a wave of light runs through the four suits, and each hops as it passes. */
export default Object.fromEntries(
  Array.from({ length: 27 }, (_, frame) => [
    `animation/loading/Loading_${String(frame).padStart(2, '0')}.png`,
    picture(
      140,
      40,
      ['spade', 'heart', 'club', 'diamond']
        .map((name, place) => hop(name, 25 + place * 30, frame / 27 - place * 0.17))
        .join(''),
      { colors: 64 },
    ),
  ]),
);

function hop(name, x, time) {
  const phase = ((time % 1) + 1) % 1;
  const lift = phase < 0.5 ? Math.sin(phase * 2 * Math.PI) ** 2 : 0;
  const size = 17 + 3 * lift;
  return `${suit(name, x, 25 - 10 * lift, size, color.line)}
    <g opacity="${lift.toFixed(3)}">${suit(name, x, 25 - 10 * lift, size, name === 'heart' ? color.red : color.gold)}</g>
    <ellipse cx="${x}" cy="37.5" rx="${7 - 3 * lift}" ry="1" fill="#000" opacity=".35"/>`;
}
