import { Container, GlobalResourceRegistry, Sprite, type Texture, Ticker, WebGLRenderer } from 'pixi.js';
import { KtEvent, MatchListEvent, MatchPauseEvent } from '../../common/events.ts';
import { afterFrame } from '../../common/frames.ts';
import { logger } from '../../common/logger.ts';
import { screenOrientation } from '../../common/orientation.ts';
import { pixelRatio } from '../../common/screen_adapter.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { platform } from '../../platform/index.ts';
import { ProLoginInfoProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import { GameModel } from '../model/game_model.ts';
import { ahead, drawAhead } from './ahead.ts';
import { forgetDigits } from './digits.ts';
import { Frames } from './frames.ts';
import { fetchPictures, loadAtlas, loadPictures } from './pictures.ts';
import { TableSound } from './sound.ts';
import { maxFrames, speed } from './speed.ts';
import { releaseSpines } from './spine/spine_component.ts';
import { onStageChange } from './stage_changes.ts';
import { TableTasks } from './table_tasks.ts';
import { forgetTexts, loadGlyphs } from './text.ts';
import { type Ground, recogniseTouches } from './touch.ts';

/** The world is always this wide, on every screen; its height follows the screen's shape. */
const worldWidth = 2400;

/** Everything that the table writes itself, so that no word waits for its letters. */
const tableWords = `0123456789/:… ${[
  '出牌不出提示理牌恢复托管一键理准备邀请好友开始计分进贡还贡裁判队友对方己方本局级牌本轮本副座位旁观中第副轮东南西北',
  '一二三四五六七八九零十号区桌托管中队友手牌不合法选牌滑动可快速选中所需牌等待参赛者加入比赛进行中方确认成绩时间银行启动运动员JQKA',
  '单张对子三连对三带二钢板顺子天王炸同花顺逢人配选择牌型音效多牌型选择呼叫裁判暂停',
].join('')}`;

/** Backs, faces and marks, then suits and ranks. */
const cardAtlases = ['assets/images/gameGd/poker/pokerBg.atlas', 'assets/images/gameGd/poker/poker1.atlas'];

// PixiJS has a loop of its own, for its tidying. It can just as well tidy when something is drawn.
Ticker.system.autoStart = false;

/** False at the end. Whoever rests goes on with the next frame that others ask for. */
type Run = (seconds: number) => boolean | 'rests';

/** What the table and the replay of a deal share: the engine, its clock, the state of the table, and leaving it. */
export abstract class BaseGame<World extends Ground = Ground> {
  /** Who plays here. On a seat device that is whoever took the seat. */
  readonly globalData: { uid?: number; token?: string } = {};
  readonly gameModel = new GameModel(this.globalData);
  readonly tasks = new TableTasks(() => this.loop?.wake());
  readonly sound = new TableSound();
  /** Until the game has left its page. */
  isActive = true;
  /** Set as soon as the match is known. */
  world?: World;
  /** The pictures of cards by name: backs, faces and marks, then suits and ranks. */
  pokerbgAtlas: ReadonlyMap<string, Texture> = new Map();
  poker1Atlas: ReadonlyMap<string, Texture> = new Map();
  /** The height of the world when the table was laid out. */
  height = 1080;

  /** There while something can be drawn. */
  private loop?: Frames;
  private frames = new Map<Container, Run>();
  protected readonly releases: (() => void)[] = [];
  /** The same for all that the phone keeps for drawing. */
  private readonly graphics: (() => void)[] = [];
  /** There once the pictures are. */
  protected stage?: Container;
  /** For the room: the phone has lost what it draws with, and the table is to be made anew. */
  onGraphicsLost?: () => void;

  constructor(
    /** The page that shows the game. */
    readonly view: StackView,
    protected readonly host: HTMLElement,
    /** A preview leaves the phone as it is held. */
    readonly isPreview = false,
  ) {
    // The page still slides away when the next table may already open, and phone and line serve one at a time.
    void view.entry.result.then(() => this.release());
  }

  /** A seat of a live tournament has a device of its own, which belongs to nobody. */
  get isDedicatedDevice(): boolean {
    return (read(ProLoginInfoProvider).matchId ?? 0) >= 1;
  }

  /** Answers false when the page was left meanwhile. */
  async load(): Promise<boolean> {
    if (!this.isPreview) {
      void screenOrientation.turn('landscape');
      void platform.screen.systemBars('none');
    }
    void platform.screen.keepAwake(true);
    if (!(await this.loadGraphics(this.isDedicatedDevice))) return false;
    afterFrame(() => this.isActive && void this.sound.initAudio()); // to ask for so many files takes its time, too
    return true;
  }

  /**
   * Phones take the graphics away in the background, and devices that stand for hours lose them, too. Whatever was drawn
   * may be gone with them, so everything comes from its files once more.
   */
  async reload(): Promise<boolean> {
    this.tasks.renew();
    this.freeGraphics();
    await this.laidOnItsSide(); // in the background nothing is, and what is made there gets lost as well
    return this.loadGraphics(true);
  }

  /** Builds the world, as often as there is a new stage for it. */
  protected abstract build(): void;

  private async loadGraphics(triesAgain: boolean): Promise<boolean> {
    while (this.isActive) {
      try {
        const renderer = await this.fetchGraphics();
        if (!this.isActive) break;
        this.start(renderer);
        this.build();
        return true;
      } catch (cause) {
        this.freeGraphics();
        if (!triesAgain) throw cause;
        logger.error('[table] ', cause);
        await new Promise((resolve) => setTimeout(resolve, 3000));
      }
    }
    this.freeGraphics();
    return false;
  }

  private async fetchGraphics(): Promise<WebGLRenderer> {
    const density = pixelsPerUnit(Math.max(this.host.clientWidth, this.host.clientHeight));
    const own = async <T>(loading: Promise<T>, free: (loaded: T) => void) => {
      const loaded = await loading;
      this.graphics.push(() => free(loaded));
      return loaded;
    };
    const parts = [
      own(newRenderer(), (renderer) => renderer.destroy({ removeView: true })),
      own(loadAtlas(cardAtlases[0], density), ({ free }) => free()),
      own(loadAtlas(cardAtlases[1], density), ({ free }) => free()),
      own(loadPictures(density), (free) => free()),
      loadGlyphs(tableWords),
      this.laidOnItsSide(),
    ] as const;
    // Where one fails, the others are still to come, and to be freed.
    const [renderer, pokerBg, poker1] = await Promise.all(parts).finally(() => Promise.allSettled(parts));
    this.pokerbgAtlas = pokerBg.frames;
    this.poker1Atlas = poker1.frames;
    if (renderer.gl.isContextLost()) throw new Error('The graphics are lost again');
    return renderer;
  }

  /**
   * Runs on every frame, with the seconds since the last one, until it answers false or its owner is destroyed. The table
   * sleeps without such frames, so whatever begins to move asks for them anew, and whatever never ends rests while it is hidden.
   */
  onFrame(owner: Container, run: Run): void {
    this.frames.set(owner, run);
    this.loop?.wake();
  }

  /** Puts the world on the stage; from now on it can be touched. */
  protected show(world: World): void {
    this.world = world;
    world.position.set(worldWidth / 2, this.height / 2);
    this.stage?.addChild(world);
  }

  /** The way back of a phone. */
  leave = (): void => this.backHall();

  /** Leaves the table for the page below. A seat device never does. */
  backHall(): void {
    if (this.isDedicatedDevice || !this.isActive) return;
    // Not what lies on top: a dialog about the user's account is still to be answered.
    if (KtRouter.canPop()) this.view.entry.close();
    KtEvent.fire(new MatchListEvent());
  }

  /** For the page, when it goes: nothing of the table outlives it. */
  release(): void {
    if (!this.isActive) return;
    this.isActive = false;
    this.tasks.end();
    this.sound.dispose();
    void platform.screen.keepAwake(false);
    this.turnBack();
    this.freeGraphics();
    for (const release of this.releases.splice(0)) release();
  }

  private start(renderer: WebGLRenderer): void {
    const { canvas } = renderer;
    const stage = new Container({ isRenderGroup: true });
    this.stage = stage;
    canvas.style.cssText = 'display: block; width: 100%; height: 100%; touch-action: none';
    const stopFitting = this.fitToHost(renderer, stage);
    const stopTouches = recogniseTouches(
      canvas,
      () => (this.gameModel.isUiFinish ? this.world : undefined),
      (x, y) => ({
        x: (x / canvas.clientWidth - 0.5) * worldWidth,
        y: ((y - canvas.clientHeight / 2) / canvas.clientWidth) * worldWidth,
      }),
    );
    const stopDrawingAhead = drawAhead(renderer);
    const stopFrames = this.runFrames(renderer, stage);
    const onLost = () => this.onGraphicsLost?.();
    canvas.addEventListener('webglcontextlost', onLost);
    this.graphics.unshift(() => {
      canvas.removeEventListener('webglcontextlost', onLost); // to free a renderer ends its context as well
      stopFrames();
      stopDrawingAhead();
      stopFitting();
      stopTouches();
      stage.destroy({ children: true });
      this.stage = undefined;
      this.world = undefined;
    });
    this.graphics.push(() => {
      GlobalResourceRegistry.release();
      void releaseSpines();
      forgetTexts();
      forgetDigits();
    });

    this.host.append(canvas);
    for (const [card] of [this.pokerbgAtlas.values(), this.poker1Atlas.values()])
      ahead(({ texture }) => texture.initSource(card.source));
    if (import.meta.env.DEV) Object.assign(globalThis, { __PIXI_RENDERER__: renderer, __PIXI_STAGE__: stage });
  }

  /** The renderer counts in units of the world: its resolution is how many pixels such a unit has. Texts follow it. */
  private fitToHost(renderer: WebGLRenderer, stage: Container): () => void {
    const setViewSize = () => {
      const { clientWidth, clientHeight } = this.host;
      if (!clientWidth || !clientHeight) return;
      const height = (worldWidth * clientHeight) / clientWidth;
      renderer.resize(worldWidth, height, pixelsPerUnit(clientWidth));
      if (!this.world) this.height = height;
      this.world?.position.set(worldWidth / 2, height / 2);
      renderer.render(stage); // a resized canvas is empty
    };
    setViewSize();
    const observer = new ResizeObserver(setViewSize);
    observer.observe(this.host);
    return () => observer.disconnect();
  }

  private runFrames(renderer: WebGLRenderer, stage: Container): () => void {
    let hasChanged = false;
    let isBroken = false;
    const draw = () => {
      hasChanged = true;
      loop.wake();
    };
    const tryAgain = () => {
      isBroken = false;
      draw();
    };
    const loop = new Frames((elapsed) => {
      const seconds = elapsed * speed;
      survives(() => this.tasks.update(seconds));
      const { frames } = this;
      this.frames = new Map();
      for (const [owner, run] of frames) {
        survives(() => {
          const next = !owner.destroyed && run(seconds);
          if (!next || this.frames.has(owner)) return;
          this.frames.set(owner, run);
          if (next !== 'rests') loop.wake();
        });
      }
      if (!hasChanged || isBroken) return;
      isBroken = !survives(() => {
        renderer.render(stage);
        Ticker.system.update();
      });
      hasChanged = false;
      if (isBroken) setTimeout(tryAgain, 1000); // a failure would come again with every frame
    }, maxFrames);
    this.loop = loop;
    const paused = KtEvent.on(MatchPauseEvent, () => loop.wake()); // clocks rest in a pause, which may last for hours
    const stopListening = [
      () => paused.cancel(),
      onStageChange(draw),
      platform.app.onResumedChange((resumed) => resumed && draw()), // phones may lose pictures in the background
    ];
    draw();
    return () => {
      for (const stop of stopListening) stop();
      loop.stop();
    };
  }

  private freeGraphics(): void {
    for (const free of this.graphics.splice(0)) free();
  }

  private turnBack(): void {
    if (this.isPreview) return;
    void screenOrientation.turn('portrait');
    void platform.screen.systemBars('edgeToEdge');
  }

  /** The table is laid out once, so it waits until its page is wider than high. */
  private laidOnItsSide(): Promise<void> {
    const { host } = this;
    return new Promise((resolve) => {
      const observer = new ResizeObserver(() => {
        if (this.isActive && host.clientWidth <= host.clientHeight) return;
        observer.disconnect();
        resolve();
      });
      observer.observe(host);
    });
  }
}

async function newRenderer(): Promise<WebGLRenderer> {
  const renderer = new WebGLRenderer();
  await renderer.init({
    backgroundAlpha: 0,
    antialias: false,
    skipExtensionImports: true,
    powerPreference: 'low-power',
    gcMaxUnusedTime: Number.POSITIVE_INFINITY, // what was drawn once is needed again in the next deal
  });
  return renderer;
}

/**
 * For a page from which tables are opened, while it rests. The first table has to wait for letters and pictures, and for
 * the browser to start its graphics; what was done once goes quickly the next time.
 */
export async function prepareTable(): Promise<void> {
  await Promise.all([loadGlyphs(tableWords), fetchPictures()]);
  await idle();
  const renderer = await newRenderer();
  for (const path of cardAtlases) {
    await idle();
    const { frames, free } = await loadAtlas(path, pixelsPerUnit(innerWidth));
    await idle();
    renderer.render(new Sprite([...frames.values()][0]));
    free();
  }
  renderer.destroy({ removeView: true });
}

/** Each step of the work takes its time, and a finger shouldn't wait for all of them. */
const idle = () => new Promise((resolve) => (globalThis.requestIdleCallback ?? setTimeout)(resolve));

/** On large screens, more pixels than the pictures have would only cost time. */
const pixelsPerUnit = (tableWidth: number) => Math.min(1, (tableWidth * pixelRatio()) / worldWidth);

/** An error in one frame or one message is reported, and is not the table's last. */
export function survives(run: () => void): boolean {
  try {
    run();
    return true;
  } catch (cause) {
    reportError(cause);
    return false;
  }
}
