/*
 * Reads the theme's stylesheet as plain text and draws a sample of each colour and text size it
 * finds there, so a new variable shows up without a change here.
 */
import { KtText, type TextStyle } from '../../../src/ui/display/KtText.tsx';
import theme from '../../../src/ui/theme.css?raw';
import { Case } from '../Gallery.tsx';

/**
 * The pattern needs the `g` flag, or `matchAll` throws, and two groups: name, then value. Only hex
 * colours and bare whole numbers match; `--x: rgb(…)` is passed over.
 */
const find = (pattern: RegExp) => [...theme.matchAll(pattern)].map(([, name, value]) => ({ name, value }));

/** What has a name in `theme.css`. */
export default function ColoursAndSizes() {
  return (
    <>
      <Case name="Colours">
        <div style={{ display: 'grid', gridTemplateColumns: 'repeat(4, 1fr)', gap: 8 }}>
          {find(/--([\w-]+): (#\w+);/g).map(({ name, value }) => (
            <div key={name}>
              <div style={{ height: 36, border: '1px solid var(--line)', borderRadius: 6, background: value }} />
              <KtText fontSize="tiny">{name}</KtText>
            </div>
          ))}
        </div>
      </Case>
      <Case name="Sizes of text">
        {find(/--size-(\w+): (\d+);/g).map(({ name, value }) => (
          <KtText key={name} fontSize={name as TextStyle['fontSize']}>{`${name} ${value}：掼蛋公开赛`}</KtText>
        ))}
      </Case>
    </>
  );
}
