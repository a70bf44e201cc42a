import { type ReactNode, useSyncExternalStore } from 'react';
import { EntryContext, type StackView, useFocus } from '../../navigation/hooks.ts';
import styles from './OverlayManager.module.css';

/** Panels that belong to the moment: a snapshot and a new deal take them away. */
export const passingPanels = [
  'pairSettlementOverlay',
  'pasueOverlay',
  'fristGameStartOverlay',
  'gameRoundResultOverlay',
  'gameResultOverlay',
  'byeTipsOverlay',
  'selcetCardtypeOverlay',
  'horseRaceLampOverlay',
  'boardInfoOverlay',
  'outTipsViewOverlay',
  'farewellOverlay',
  'submitScoreOverlay',
  'scanToSeatOverlay',
  'confirmScoreOverlay',
  'matchRankOverlay',
  'playerInfoOverlay',
  'shareResultOverlay',
  'bystanderListOverlay',
  'gameResultGachaLookOverlay',
  'customTypeShareOverlay',
] as const;

/** Some are misspelt, and stay as everybody knows them. */
export type PanelName =
  | (typeof passingPanels)[number]
  | 'alertViewOverlay'
  | 'gameResultGachaOverlay'
  | 'replayOperateOverlay'
  | 'shareOverlay';

/**
 * Whatever is shown meanwhile, the match is paused. But a score can be entered, and what somebody must read or answer is on
 * top.
 */
const heights: { [P in PanelName]?: number } = {
  pasueOverlay: 1,
  submitScoreOverlay: 2,
  confirmScoreOverlay: 2,
  alertViewOverlay: 3,
  outTipsViewOverlay: 3,
  farewellOverlay: 3,
};

/** The table and the panels beside these stay in reach. */
const small: PanelName[] = [
  'pasueOverlay',
  'horseRaceLampOverlay',
  'submitScoreOverlay',
  'confirmScoreOverlay',
  'customTypeShareOverlay',
];

type Panel = { id: number; name: PanelName; content: ReactNode; view: StackView };

/** The lowest first. */
let panels: Panel[] = [];
let lastId = 0;
const listeners = new Set<() => void>();
const listen = (run: () => void) => {
  listeners.add(run);
  return () => void listeners.delete(run);
};
const set = (next: Panel[]) => {
  panels = next;
  for (const run of [...listeners]) run();
};

/**
 * The panels above the card table, each under a fixed name. They belong to the table's page: a dialog about the account or a
 * newer version lies over all of them.
 */
export const OverlayManager = {
  /** A name that is shown stays as it is. */
  showOverlay(view: StackView, name: PanelName, content: ReactNode): void {
    if (OverlayManager.isOverlayVisible(name)) return;
    const height = (panel: Panel) => heights[panel.name] ?? 0;
    set([...panels, { id: ++lastId, name, content, view }].sort((one, other) => height(one) - height(other)));
  },

  /** The same for what may have changed: it comes anew, above all others. */
  replaceOverlay(view: StackView, name: PanelName, content: ReactNode): void {
    OverlayManager.removeOverlay(name);
    OverlayManager.showOverlay(view, name, content);
  },

  /** The same for what changes while people read it: it stays where it is, below what they have opened from there. */
  drawOverlay(view: StackView, name: PanelName, content: ReactNode): void {
    if (!OverlayManager.isOverlayVisible(name)) OverlayManager.showOverlay(view, name, content);
    else set(panels.map((panel) => (panel.name === name ? { ...panel, content } : panel)));
  },

  removeOverlay(name: PanelName): void {
    if (OverlayManager.isOverlayVisible(name)) set(panels.filter((panel) => panel.name !== name));
  },

  isOverlayVisible: (name: PanelName) => panels.some((panel) => panel.name === name),

  removeAllOverlay(): void {
    if (panels.length) set([]);
  },
};

/** Draws the panels, in the page of the table. */
export function OverlayLayer() {
  const shown = useSyncExternalStore(listen, () => panels);
  const cover = shown.findLastIndex(({ name }) => !small.includes(name));
  return shown.map((panel, i) => <PanelFrame key={panel.id} {...panel} isCovered={i < cover} />);
}

const PanelFrame = ({ name, content, view, isCovered }: Panel & { isCovered: boolean }) => (
  <div ref={useFocus(isCovered)} className={styles.panel} data-panel={name} inert={isCovered}>
    <EntryContext value={view.entry}>{content}</EntryContext>
  </div>
);
