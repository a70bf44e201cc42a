import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import type { StackView } from '../../navigation/hooks.ts';
import { OverlayLayer, OverlayManager, type PanelName } from './OverlayManager.tsx';

createRoot(document.body.appendChild(document.createElement('div'))).render(<OverlayLayer />);

test.each<{ shown: PanelName[]; reached: PanelName[] }>([
  { shown: ['gameResultOverlay', 'matchRankOverlay'], reached: ['matchRankOverlay'] },
  { shown: ['gameResultOverlay', 'horseRaceLampOverlay'], reached: ['gameResultOverlay', 'horseRaceLampOverlay'] },
  { shown: ['pasueOverlay', 'gameResultOverlay'], reached: ['gameResultOverlay', 'pasueOverlay'] },
  { shown: ['alertViewOverlay', 'gameResultOverlay', 'pasueOverlay'], reached: ['alertViewOverlay'] },
])('of $shown people reach $reached, the lowest first', async ({ shown, reached }) => {
  OverlayManager.removeAllOverlay();
  for (const name of shown) OverlayManager.showOverlay({} as StackView, name, name);
  await vi.waitFor(() => {
    const panels = [...document.querySelectorAll<HTMLElement>('[data-panel]')];
    expect(panels).toHaveLength(shown.length);
    expect(panels.filter((panel) => !panel.inert).map((panel) => panel.dataset.panel)).toEqual(reached);
  });
});

test('a panel says what is true now, but for the last sheet of four who may have left', async () => {
  OverlayManager.removeAllOverlay();
  const names = ['gameResultOverlay', 'gameResultGachaOverlay'] as const;
  for (const text of ['before ', 'now ']) {
    for (const name of names) OverlayManager.drawOverlay({} as StackView, name, text);
    await vi.waitFor(() => expect(document.body.textContent).toContain(text));
  }
  expect(document.body.textContent?.trim()).toBe('now before');
});
