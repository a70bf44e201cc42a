import { useState } from 'react';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { KtText } from '../display/KtText.tsx';
import { KtWheel } from '../forms/KtWheel.tsx';
import styles from './chooseTime.module.css';
import { KtDialog } from './KtDialog.tsx';

/** Asks for a day and a time of day, beginning with `start`. Undefined if the user doesn't want to choose after all. */
export const chooseTime = (start = new Date()): Promise<Date | undefined> =>
  stack.push({ kind: 'dialog', content: <TimeDialog start={start} /> }).result as Promise<Date | undefined>;

const firstYear = 1590;
/** For about ten years ahead. */
const lastYear = () => new Date(Date.now() + 3652 * 86_400_000).getFullYear();

function TimeDialog({ start }: { start: Date }) {
  const { entry } = useView();
  // Left as it was it keeps its seconds, too.
  const [time, setTime] = useState(start);
  const parts = partsOf(time);
  const wheels: [name: string, first: number, last: number][] = [
    // More would take long to draw. The others come near as it is turned.
    ['年', Math.max(firstYear, parts[0] - 10), Math.min(lastYear(), parts[0] + 10)],
    ['月', 1, 12],
    ['日', 1, daysOf(parts[0], parts[1])],
    ['时', 0, 23],
    ['分', 0, 59],
  ];
  // Several may be turning at once.
  const turn = (wheel: number, value: number) =>
    setTime((time) => {
      const [year, month, day, hour, minute] = partsOf(time).with(wheel, value);
      return new Date(year, month - 1, Math.min(day, daysOf(year, month)), hour, minute);
    });
  return (
    <KtDialog titleText="选择时间" titleSize={16} onCancel={() => entry.close()} onConfirm={() => entry.close(time)}>
      <div className={styles.wheels}>
        {wheels.map(([name, first, last], wheel) => (
          <div key={name} className={styles.column}>
            <KtText color="var(--text-dim)" fontSize="small" textAlign="center">
              {name}
            </KtText>
            <KtWheel
              key={`${first} ${last}`}
              label={name}
              items={Array.from({ length: last - first + 1 }, (_, row) => String(first + row).padStart(2, '0'))}
              index={parts[wheel] - first}
              onChange={(row) => turn(wheel, first + row)}
            />
          </div>
        ))}
      </div>
    </KtDialog>
  );
}

const partsOf = (time: Date) => [
  time.getFullYear(),
  time.getMonth() + 1,
  time.getDate(),
  time.getHours(),
  time.getMinutes(),
];
const daysOf = (year: number, month: number) => new Date(year, month, 0).getDate();
