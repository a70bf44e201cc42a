/*
 * Tries the scrolling parts against data that behaves well and badly: five hundred rows, none, a
 * failing page and an answer that never comes. The queries are local functions, so no server is
 * involved. The tabs, the anchors and the countdown each keep their state in their own component,
 * and the pictures are loaded by the viewer on demand.
 */
import { useRef, useState } from 'react';
import { ApiError } from '../../../src/net/api_error.ts';
import { KtAnchorScrollContainer } from '../../../src/ui/display/KtAnchorScrollContainer.tsx';
import { KtButton } from '../../../src/ui/display/KtButton.tsx';
import { KtCell } from '../../../src/ui/display/KtCell.tsx';
import { KtCountDown } from '../../../src/ui/display/KtCountDown.tsx';
import { KtListView } from '../../../src/ui/display/KtListView.tsx';
import { KtTabs } from '../../../src/ui/display/KtTabs.tsx';
import { KtTabView } from '../../../src/ui/display/KtTabView.tsx';
import { KtText } from '../../../src/ui/display/KtText.tsx';
import type { KtListViewState } from '../../../src/ui/display/list_view_state.ts';
import { useTabController } from '../../../src/ui/display/tab_controller.ts';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
/**
 * A fixed height gives the lists something to scroll within. `as const` keeps `'column'` a
 * literal, which the type of `style` demands.
 */
const box = { height: 320, display: 'flex', flexDirection: 'column', background: '#101214' } as const;

/** Five hundred rows, the next page after a moment. */
async function rows(page: number, size: number) {
  await wait(400);
  // Pages count from 1. With a size of 30, page 17 starts after 480 and yields 481 to 500; page 18
  // would start after 510, and the length is held at 0, giving an empty page.
  const first = (page - 1) * size;
  return Array.from({ length: Math.max(0, Math.min(size, 500 - first)) }, (_, i) => first + i + 1);
}

function Pages() {
  const tabs = useTabController();
  const list = useRef<KtListViewState<number>>(null);
  // Every seventh row carries the overlong value, so short and long rows mix.
  const row = (item: number) => <KtCell title={`${item}`} value={item % 7 ? '' : long()} borderBottom />;
  return (
    <div style={box}>
      <KtTabs
        controller={tabs}
        isScrollable={false}
        tabs={[{ title: '500' }, { title: '0', showBadge: true, badgeCount: 3 }, { title: '✗' }, { title: '…' }]}
      />
      <KtTabView controller={tabs}>
        <KtListView
          ref={list}
          query={rows}
          itemBuilder={row}
          innerTop={<KtButton text="refresh()" onTap={() => list.current?.refresh()} />}
        />
        <KtListView query={async () => []} itemBuilder={row} />
        <KtListView
          query={async (page, size) => {
            // Pages one and two load as usual, so the failure arrives below rows already shown; it
            // is thrown before the wait.
            if (page === 3) throw new ApiError(-1, '第三页加载失败');
            return rows(page, size);
          }}
          itemBuilder={row}
        />
        <KtListView query={() => new Promise<number[]>(() => {})} itemBuilder={row} />
      </KtTabView>
    </div>
  );
}

/**
 * Three tabs for three blocks, matched by order. The heights add up to 1000 in a box of 320, and
 * the last block is shorter than the box. They serve as keys too, so they must differ.
 */
function Anchors() {
  const tabs = useTabController();
  return (
    <div style={box}>
      <KtAnchorScrollContainer
        controller={tabs}
        tabs={[{ title: '基础设置' }, { title: '赛事设置' }, { title: '其他设置' }]}
      >
        {[300, 500, 200].map((height) => (
          <KtText key={height} bgColor={`hsl(${height} 30% 20%)`}>
            <span style={{ display: 'block', height }}>{height}</span>
          </KtText>
        ))}
      </KtAnchorScrollContainer>
    </div>
  );
}

export default function Lists() {
  // Pauses only the first countdown, which starts at one hour, one minute and one second; the
  // other runs on from a minute and a half.
  const [isPause, setPause] = useState(false);
  return (
    <>
      <Case name="KtTabs, KtTabView, KtListView: long, empty, failing on its third page, waiting">
        <Pages />
      </Case>
      <Case name="KtAnchorScrollContainer">
        <Anchors />
      </Case>
      <Case name="KtCountDown: a tap pauses it">
        <KtButton bgColor="transparent" onTap={() => setPause(!isPause)}>
          <KtCountDown seconds={3661} isPause={isPause} />
        </KtButton>
        <KtCountDown seconds={90} format="mmss" onChange={(text) => <KtText>{[...text].join(' ')}</KtText>} />
      </Case>
      <Case name="KtPictureSwiperDialog">
        <KtButton
          text="3 / 5"
          onTap={async () => {
            // Fetched at the tap, which keeps the viewer's code out of the gallery's first load.
            const { KtPictureSwiperDialog } = await import('../../../src/ui/media/KtPictureSwiperDialog.tsx');
            // The index counts from 0, so 2 opens the third of five, as the button says.
            KtPictureSwiperDialog.show(2, pictures);
          }}
        />
      </Case>
    </>
  );
}

/**
 * Declared below its use, which works because `Lists` reads it only on a tap, long after the
 * module has run.
 */
const pictures = [1, 2, 3, 4, 5].map((i) => `${location.origin}/~kit/cdn/content/cover-${i}.webp`);
