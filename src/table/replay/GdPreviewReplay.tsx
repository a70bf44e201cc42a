import { useState } from 'react';
import { KtEvent, UpdateReplayProgressParEvent } from '../../common/events.ts';
import type { Game } from '../../models/hands.ts';
import { useFirstFrame, useView } from '../../navigation/hooks.ts';
import { later } from '../../navigation/later.tsx';
import { preload } from '../../navigation/page_loader.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { useHolder } from '../../state/useHolder.ts';
import { CloseIcon, ExpandIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { ReplaySlider, SpeedChoice } from './controls.tsx';
import styles from './GdPreviewReplay.module.css';
import { ReplayClock } from './replay_clock.ts';

const GameViewGdReplay = later(async () => (await import('./GameViewGdReplay.tsx')).default);

type Options = {
  data: Game;
  isShowRealName: boolean;
  /** The number of the deal in its round. */
  dealNumber: number;
  /** Where the row stands on the screen that asks for the preview: it opens there. */
  top: number;
};

let isPrepared = false;

/** A recorded deal that plays by itself on a small table over the list that it stands in. */
export const GdPreviewReplay = {
  /** For a page with such deals, while it rests: the first one that is tapped shouldn't wait for all that a table needs. */
  async prepare(): Promise<void> {
    if (isPrepared) return;
    isPrepared = true;
    try {
      await preload('/game-view-gd-replay');
      await (await import('../stage/base_game.ts')).prepareTable();
    } catch {
      isPrepared = false; // the table itself will say what is wrong
    }
  },
  show: (options: Options): void => void stack.push({ kind: 'dialog', content: <Preview {...options} /> }),
};

function Preview({ data, isShowRealName, dealNumber, top }: Options) {
  const view = useView();
  const [clock] = useState(() => new ReplayClock(data.records?.length ?? 0));
  useHolder(clock);
  useFirstFrame(() => {
    clock.start(1000);
    return () => clock.stop();
  });

  const tell = (isSeek: boolean) => KtEvent.fire(new UpdateReplayProgressParEvent(clock.index, isSeek));
  const close = () => KtRouter.pop(view);
  const goOnFullPage = () => {
    clock.handOver();
    close();
    void KtRouter.goGdGameReplayPage(data, isShowRealName);
  };
  return (
    <>
      <div className={styles.beside} onClick={close} />
      <section
        role="dialog"
        aria-label={`第 ${dealNumber} 副`}
        className={styles.panel}
        style={{ '--top': `${top}px` } as React.CSSProperties}
      >
        <KtText fontSize="text" textAlign="center" className={styles.title}>
          第 {dealNumber} 副
        </KtText>
        <KtGestureDetector className={styles.close} label="关闭" onTap={close}>
          <CloseIcon size={14} color="#fff" />
        </KtGestureDetector>
        <div className={styles.table}>
          <GameViewGdReplay
            extra={{ data, isShowRealName }}
            isPreview
            onOpened={() => clock.drive({ play: () => tell(false), seek: () => tell(true) })}
          />
        </div>
        <div className={styles.controls}>
          <ReplaySlider clock={clock} />
          <SpeedChoice clock={clock} unit=" X" fontSize={12} />
          <KtGestureDetector className={styles.full} label="全屏" onTap={goOnFullPage}>
            <ExpandIcon size={18} color="#fff" />
          </KtGestureDetector>
        </div>
      </section>
    </>
  );
}
