/*
 * Draws the row of levels on a curve and moves it along with the tab controller, so that it
 * follows a swipe between the cards. The controller's position may lie between two levels; the
 * places on the curve are worked out from it anew at each change. The user's own level only
 * decides which marks look locked.
 */
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder, useHolderValue } from '../../state/useHolder.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import type { TabController } from '../../ui/display/tab_controller.ts';
import { useSize } from '../../ui/useSize.ts';
import styles from './VipIndicate.module.css';

const height = 36;
const icons = 'assets/images/main/person_center/vip_intro/indicate';

/** The levels on an arc, which turns with the cards below it: the level in view stands on top. */
export function VipIndicate({ controller, levels }: { controller: TabController; levels: number[] }) {
  const position = useHolderValue(controller, ({ position }) => position);
  const { vipLevel } = useHolder(UserInfoProvider);
  const [box, { width }] = useSize();
  // Runs from the right end to the left, so a distance of 0% lies on the right. The control point
  // at height 0 only pulls the curve: its top is at half the height, 18.
  const arc = `M${width} ${height}Q${width / 2} 0 0 ${height}`;
  // Halfway through a swipe the next level takes over: 1.5 rounds to 2.
  const inView = Math.round(position);
  return (
    <div ref={box} className={styles.arc}>
      <svg aria-hidden width={width} height={height}>
        <linearGradient id="vip_arc" gradientUnits="userSpaceOnUse" x2={width}>
          {[0, 0.5, 1, 0.5, 0].map((opacity, i) => (
            <stop key={places[i]} offset={places[i]} stopColor="var(--text-dim)" stopOpacity={opacity} />
          ))}
        </linearGradient>
        <path d={arc} fill="none" stroke="url(#vip_arc)" strokeWidth={1.67} />
      </svg>
      {levels.map((level) => {
        // The level at the position sits at 0.5, the top, and its neighbours 0.35 away. At
        // position 1, level 0 is at 0.85 on the left, level 2 at 0.15 on the right, and level 3 at
        // -0.2, off the curve, so it is left out.
        const place = 0.5 - (level - position) * 0.35;
        if (place < 0 || place > 1) return null;
        const isAhead = level > (vipLevel ?? 0);
        // The level in view gets the arrow even when the user hasn't reached it; the words under
        // its name tell that instead.
        const icon = level === inView ? 'arrow' : isAhead ? 'locked' : 'dot';
        return (
          <span
            key={level}
            className={styles.level}
            style={{ offsetPath: `path("${arc}")`, offsetDistance: `${place * 100}%` }}
          >
            <img src={`${icons}/${icon}.png`} alt="" />
            <span className={styles.name}>
              <KtText color={level === inView ? '#fff' : 'var(--text-dim)'} fontSize="small" fontWeight={500}>
                VIP{level}
              </KtText>
              {level === inView && isAhead && (
                <KtText className={styles.ahead} color="var(--text-dim)" fontSize="tiny">
                  (未达到)
                </KtText>
              )}
            </span>
          </span>
        );
      })}
    </div>
  );
}

/**
 * Belongs to the list of opacities by index, so both need the same length. The offsets also serve
 * as keys, as the opacities repeat.
 */
const places = [0, 0.2, 0.5, 0.8, 1];
