import { vi } from 'vitest';

/** For tests: stands in for the browser's WebSocket, and behaves like it, while the test plays the server. */
export class FakeSocket extends EventTarget {
  /** All sockets of this test, the newest last. */
  static all: FakeSocket[] = [];
  static get last(): FakeSocket {
    return FakeSocket.all.at(-1)!;
  }
  static install(): void {
    FakeSocket.all = [];
    vi.stubGlobal('WebSocket', FakeSocket);
  }

  readonly CLOSED = 3;
  readyState = 0;
  binaryType = 'blob';
  sent: (string | Uint8Array)[] = [];
  closeCode?: number;
  /** The line is dead: a close is not answered. */
  isSilent = false;

  constructor(readonly url: string) {
    super();
    new URL(url); // a bad address is refused at once
    FakeSocket.all.push(this);
  }

  open(): void {
    this.readyState = 1;
    this.emit(new Event('open'));
  }

  receive(data: string | Uint8Array<ArrayBuffer>): void {
    this.emit(new MessageEvent('message', { data: typeof data === 'string' ? data : data.slice().buffer }));
  }

  /** The server or the network ends the connection, or refuses it. */
  end(withError = this.readyState === 0): void {
    this.readyState = 3;
    if (withError) this.emit(new Event('error'));
    this.emit(new Event('close'));
  }

  send(data: string | Uint8Array): void {
    this.sent.push(data);
  }

  close(code: number): void {
    this.closeCode = code;
    const wasOpening = this.readyState === 0;
    this.readyState = 2;
    if (!this.isSilent) queueMicrotask(() => this.end(wasOpening));
  }

  private emit(event: Event) {
    (this as unknown as Record<string, (event: Event) => void>)[`on${event.type}`]?.(event);
    this.dispatchEvent(event);
  }
}
