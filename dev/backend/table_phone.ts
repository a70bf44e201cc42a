import { wordsOf } from '../../src/ui/words.ts';

// What it is to draw comes after it.

import { EventEmitter } from 'node:events';
import { syncBuiltinESMExports } from 'node:module';
import promises from 'node:timers/promises';
import { Container } from 'pixi.js';
import type { ReactNode } from 'react';
import { vi } from 'vitest';
import type { WebSocket as ServerSocket } from 'ws';
import { KtWsApi } from '../../src/api/ws_api.ts';
import { KtWsManager } from '../../src/api/ws_manager.ts';
import { KtLocalStorage } from '../../src/common/store.ts';
import { FakeSocket } from '../../src/net/fake_socket.ts';
import { GameMessage } from '../../src/net/game_message.ts';
import { fakePlatform } from '../../src/platform/fake.ts';
import { UserAuthInfo, UserInfoProvider } from '../../src/state/account.ts';
import { ProLoginInfoProvider } from '../../src/state/app.ts';
import { forget, read } from '../../src/state/holder.ts';
import { MatchDetailsProvider } from '../../src/state/match.ts';
import type { PokerCard } from '../../src/table/entities/poker_card.ts';
import { GdGame } from '../../src/table/game/gd_game.tsx';
import type { GameModel } from '../../src/table/model/game_model.ts';
import type { Known } from '../../src/table/model/known.ts';
import { OverlayManager, type PanelName } from '../../src/table/panels/OverlayManager.tsx';
import { BaseGame } from '../../src/table/stage/base_game.ts';
import type { VisibleTextComponent } from '../../src/table/stage/components.ts';
import type { Touchable } from '../../src/table/stage/touch.ts';
import { controls, sockets, type World } from './areas/index.ts';
import { advance } from './match/steps.ts';
import { openSession } from './world/accounts.ts';
import { addLine } from './world/lines.ts';

// What browsers have. Nothing is drawn: the parts of the table only want to be told how wide a text is.
vi.hoisted(() => {
  const pen: object = new Proxy({} as Record<string | symbol, unknown>, {
    get: (set, key) => (key === 'measureText' ? () => ({ width: 10 }) : (set[key] ?? (() => pen))),
  });
  class Canvas {
    style = {};
    getContext = () => pen;
  }
  Object.assign(globalThis, {
    document: { createElement: () => new Canvas(), fonts: { load: async () => [] } },
    OffscreenCanvas: Canvas,
    HTMLCanvasElement: Canvas,
    CanvasRenderingContext2D: Canvas,
    ResizeObserver: class {
      constructor(private readonly onResize: () => void) {}
      observe = () => setTimeout(this.onResize);
      disconnect() {}
    },
    fetch: () => new Promise(() => {}),
    AudioContext: class {
      state = 'closed';
      async resume() {}
    },
  });
  globalThis.navigator ??= { userAgent: '', platform: '' } as Navigator;
});
// Where the back end waits for a promise, fake timers alone change nothing.
Object.assign(promises, { setTimeout: (time: number) => new Promise((resolve) => setTimeout(resolve, time)) });
syncBuiltinESMExports();

/** A slow phone is busy for so many milliseconds, then hears what it was told meanwhile, and draws its next picture. */
let busyTime = 0;
const untilFree = () => busyTime && busyTime - (Date.now() % busyTime);

/** A line between the phone and this back end. */
class Line extends FakeSocket {
  static world: World;
  /** What the server has said while the line stands still. */
  held?: (string | Uint8Array<ArrayBuffer>)[];
  private readonly server = Object.assign(new EventEmitter(), {
    send: (frame: string | Uint8Array<ArrayBuffer>) =>
      setTimeout(() => {
        if (this.held) this.held.push(frame);
        else if (this.readyState === 1) this.receive(frame);
      }, untilFree()),
    close: () => this.end(),
    terminate: () => this.end(),
  });

  constructor(url: string) {
    super(url);
    const socket = this.server as unknown as ServerSocket;
    setTimeout(() => {
      if (this.readyState !== 0) return;
      addLine(Line.world, socket);
      sockets[new URL(url).hostname](Line.world, socket);
      this.open();
    }, 20);
  }

  override send(frame: string | Uint8Array): void {
    this.server.emit('message', frame, typeof frame !== 'string');
  }

  override end(): void {
    if (this.readyState === 3) return;
    super.end();
    this.server.emit('close');
  }
}

let model: GameModel;
/** Each panel, and what was known when it was drawn the last time: that much can be read there. */
const drawn = new Map<PanelName, { content: ReactNode; known: Known }>();
for (const name of ['showOverlay', 'drawOverlay'] as const) {
  const draw = OverlayManager[name];
  vi.spyOn(OverlayManager, name).mockImplementation((view, panel, content) => {
    drawn.set(panel, { content, known: model.known });
    draw(view, panel, content);
  });
}

/** In milliseconds. */
let loadingTime = 0;
type Game = {
  loadGraphics(): Promise<boolean>;
  build(): void;
  runFrames(renderer: { render(): void }, stage: Container): () => void;
  graphics: (() => void)[];
};
vi.spyOn(BaseGame.prototype as unknown as Game, 'loadGraphics').mockImplementation(async function (this: Game) {
  await new Promise((resolve) => setTimeout(resolve, loadingTime));
  const stage = new Container({ isRenderGroup: true });
  Object.assign(this, { stage });
  const stopFrames = this.runFrames({ render() {} }, stage);
  this.graphics.push(stopFrames, () => Object.assign(this, { stage: undefined, world: undefined }));
  this.build();
  return true;
});

/** The card table of the app itself on somebody's phone, without a browser: for tests with fake timers. */
export class TablePhone {
  private readonly platform = fakePlatform();
  game!: GdGame;
  leave = () => {};

  constructor(
    private readonly world: World,
    private readonly matchId: number,
  ) {
    Line.world = world;
    vi.stubGlobal('WebSocket', Line);
    vi.stubGlobal('requestAnimationFrame', (run: () => void) => setTimeout(run, untilFree() + 50));
    vi.stubGlobal('cancelAnimationFrame', clearTimeout);
    vi.spyOn(console, 'debug').mockReturnValue();
    setInterval(() => advance(world), 50); // others are there, too
  }

  signIn(tel: string): Promise<void> {
    read(ProLoginInfoProvider).initData(null);
    return this.logIn(controls.signIn(this.world, tel, `phone-${tel}`));
  }

  /** It is a device that stands at a seat of the match, the first one unless another is named. */
  standAtSeat(seat?: number): Promise<void> {
    const { world, matchId } = this;
    const device_id = 'seat-device';
    controls.placeSeatDevice(world, device_id, matchId, seat);
    const { account, seat_id } = world.seatDevices[0];
    read(ProLoginInfoProvider).initData({ match_id: matchId, seat_id, device_id, device_no: 1 });
    const user = world.users.find(({ user_id }) => user_id === account)!;
    return this.logIn({ user_id: account, token: openSession(world, user, device_id) });
  }

  private async logIn({ user_id, token }: { user_id: number; token: string }): Promise<void> {
    const user = { user_id, user_token: token } as never;
    read(UserAuthInfo).initData(user);
    read(UserInfoProvider).initData(user);
    await KtLocalStorage.setUserId(user_id);
    await KtLocalStorage.setToken(token);
    void KtWsManager.connect('ws://hall/');
    GameMessage.updateUrl('ws://game/');
  }

  /** Opens the table of the match, as its page does. The pictures take so many seconds, and all else on a slow phone. */
  open({ loading = 0, busy = 0, matchId = this.matchId } = {}): void {
    loadingTime = loading * 1000;
    busyTime = busy * 1000;
    forget(MatchDetailsProvider);
    const match = read(MatchDetailsProvider, matchId);
    const stopListening = match.listen(() => {});
    const view = {
      mounted: true,
      isOnTop: true,
      entry: { result: new Promise(() => {}), close() {}, listeners: new Set() },
    };
    this.game = new GdGame(view as never, { clientWidth: 2, clientHeight: 1 } as HTMLElement, match);
    model = this.game.gameModel;
    void this.game.load();
    const ask = () => {
      if (this.game.isDedicatedDevice) KtWsApi.getMatchScoreboard(matchId).catch(() => {});
      if (!match.serverId) KtWsApi.getMatchDetail(matchId).catch(() => {});
    };
    ask();
    const polling = setInterval(ask, 5000);
    this.leave = () => {
      clearInterval(polling);
      this.game.release();
      stopListening();
    };
  }

  setResumed(resumed: boolean): void {
    this.platform.setResumed(resumed);
    if (resumed) KtWsManager.reconnect();
    else void KtWsManager.dispose();
  }

  /**
   * Nothing reaches the phone any more on the lines that are open now, or on that to one server, and nobody says so. What the
   * phone says still arrives. Returns how they go on.
   */
  holdLines(server: 'hall' | 'game' | '' = ''): () => void {
    const lines = (FakeSocket.all as Line[]).filter(({ readyState, url }) => readyState === 1 && url.includes(server));
    for (const line of lines) Object.assign(line, { held: [], isSilent: true });
    return () => {
      for (const line of lines) {
        const held = line.held ?? [];
        Object.assign(line, { held: undefined, isSilent: false });
        for (const frame of held) if (line.readyState === 1) line.receive(frame);
      }
    };
  }

  /** Cards are played there, or the result of the last deal lies over them. */
  get seesTable(): boolean {
    return !this.game.world?.isUiHidden;
  }

  loseGraphics(): void {
    void this.game.reload();
  }

  /** A part of the table with these words on it, where it can be seen. */
  find(text: string | RegExp, part: Container = this.game.world!): Container | undefined {
    if (!part.visible) return undefined;
    if ('text' in part && (part.text === text || (text instanceof RegExp && text.test(String(part.text))))) return part;
    return part.children.map((child) => this.find(text, child)).find(Boolean);
  }

  /** Presses the button with these words on it. */
  tap(text: string): void {
    let button: Container | null = this.find(text) ?? null;
    while (button && !('touchUp' in button)) button = button.parent;
    if (!button) throw new Error(`There is no ${text}`);
    (button as Container & Touchable).touchUp!();
  }

  /** The cards that lie in the own hand. */
  get hand(): number[] {
    const cards = this.game.world!.mHandCardLayer.children.flatMap(({ children }) => children as PokerCard[]);
    return cards.flatMap(({ isVisible, card }) => (isVisible && card ? card.value : []));
  }

  /** The seconds on the own clock, while it runs. */
  get clock(): number | undefined {
    const seconds = this.find(/^\d+$/, this.game.world!.turns.handleCoundown);
    return seconds && Number((seconds as VisibleTextComponent).text);
  }

  /** All that is written on the panels. */
  get words(): string {
    const now = model.known;
    const texts = [...drawn].map(([name, { content, known }]) => {
      model.known = known;
      return OverlayManager.isOverlayVisible(name) ? wordsOf(content) : '';
    });
    model.known = now;
    return texts.join(' ').trim();
  }
}
