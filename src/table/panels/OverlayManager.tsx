import type { ReactNode } from 'react';
import { TableState } from '../../common/enums.ts';
import { EntryContext, type StackView, useFocus } from '../../navigation/hooks.ts';
import { Holder } from '../../state/holder.ts';
import { useHolder } from '../../state/useHolder.ts';
import type { GameModel } from '../model/game_model.ts';
import styles from './OverlayManager.module.css';

type Traits = {
  /** Most panels belong to the moment: a snapshot, a new deal and the next result take them away. These stay longer. */
  staysWhile?: (model: GameModel) => boolean;
  /** It tells more about what is seen at the table, and goes with that. */
  isAboutTable?: true;
  /**
   * Whatever is shown meanwhile, the match is paused. But a score can be entered, an announcement runs only for a while, and
   * what somebody must read or answer is on top.
   */
  height?: 1 | 2 | 3 | 4;
  /** The table and the panels beside it stay in reach. */
  isSmall?: true;
  /** It stays as it was opened: whoever is named there may have left since. */
  isFixed?: true;
};

const always = () => true;

/** Some names are misspelt, and stay as everybody knows them. */
const traits = {
  alertViewOverlay: { staysWhile: always, height: 4 },
  boardInfoOverlay: { isAboutTable: true },
  bystanderListOverlay: { isAboutTable: true },
  byeTipsOverlay: {},
  confirmScoreOverlay: { height: 2, isSmall: true },
  customTypeShareOverlay: { isSmall: true },
  farewellOverlay: { height: 4 },
  fristGameStartOverlay: {},
  gameResultOverlay: {},
  gameResultGachaOverlay: { staysWhile: ({ known }) => known.isDone, isFixed: true },
  gameResultGachaLookOverlay: {},
  gameRoundResultOverlay: {},
  horseRaceLampOverlay: { height: 3, isSmall: true },
  matchRankOverlay: {},
  outTipsViewOverlay: { height: 4 },
  pairSettlementOverlay: {},
  pasueOverlay: { staysWhile: ({ mMatchIsPause }) => mMatchIsPause, height: 1, isSmall: true },
  playerInfoOverlay: { isAboutTable: true },
  replayOperateOverlay: { staysWhile: always },
  scanToSeatOverlay: {},
  shareOverlay: { staysWhile: ({ mGameState }) => mGameState === TableState.waiting }, // while a seat is free
  shareResultOverlay: {},
  submitScoreOverlay: { staysWhile: ({ isEnteringResult }) => isEnteringResult, height: 2, isSmall: true },
} satisfies Record<string, Traits>;

export type PanelName = keyof typeof traits;
const traitsOf = (name: PanelName): Traits => traits[name];

type Panel = { id: number; name: PanelName; content: ReactNode; view: StackView };

const panels = new (class extends Holder {
  /** The lowest first. */
  shown: Panel[] = [];
})();
let lastId = 0;
const show = (shown: Panel[]) => {
  panels.shown = shown;
  panels.notify();
};
const remove = (goes: (name: PanelName) => boolean | undefined) => {
  const left = panels.shown.filter(({ name }) => !goes(name));
  if (left.length < panels.shown.length) show(left);
};

/**
 * The panels above the card table, each under a fixed name. They belong to the table's page: a dialog about the account or a
 * newer version lies over all of them.
 */
export const OverlayManager = {
  /** A name that is shown stays as it is. */
  showOverlay(view: StackView, name: PanelName, content: ReactNode): void {
    if (OverlayManager.isOverlayVisible(name)) return;
    const height = (panel: Panel) => traitsOf(panel.name).height ?? 0;
    show([...panels.shown, { id: ++lastId, name, content, view }].sort((one, other) => height(one) - height(other)));
  },

  /** The same for what may have changed: it comes anew, above all others. */
  replaceOverlay(view: StackView, name: PanelName, content: ReactNode): void {
    OverlayManager.removeOverlay(name);
    OverlayManager.showOverlay(view, name, content);
  },

  /** The same for what changes while people read it: it stays where it is, below what they have opened from there. */
  drawOverlay(view: StackView, name: PanelName, content: ReactNode): void {
    if (!OverlayManager.isOverlayVisible(name)) OverlayManager.showOverlay(view, name, content);
    else if (!traitsOf(name).isFixed)
      show(panels.shown.map((panel) => (panel.name === name ? { ...panel, content } : panel)));
  },

  removeOverlay: (name: PanelName) => remove((one) => one === name),

  isOverlayVisible: (name: PanelName) => panels.shown.some((panel) => panel.name === name),

  /** The table goes on: what belonged to the moment goes. */
  clearOverlay: (model: GameModel) => remove((name) => !traitsOf(name).staysWhile?.(model)),

  /** Nothing is seen at the table any more. */
  leaveTable: () => remove((name) => traitsOf(name).isAboutTable),

  removeAllOverlay: () => remove(always),
};

/** Draws the panels, in the page of the table. */
export function OverlayLayer() {
  const { shown } = useHolder(panels);
  const cover = shown.findLastIndex(({ name }) => !traitsOf(name).isSmall);
  return shown.map((panel, i) => <PanelFrame key={panel.id} {...panel} isCovered={i < cover} />);
}

const PanelFrame = ({ name, content, view, isCovered }: Panel & { isCovered: boolean }) => (
  <div ref={useFocus(isCovered)} className={styles.panel} data-panel={name} inert={isCovered}>
    <EntryContext value={view.entry}>{content}</EntryContext>
  </div>
);
