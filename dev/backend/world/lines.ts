import type { RawData, WebSocket } from 'ws';
import type { World } from '../areas/index.ts';

const open = new WeakMap<World, Set<WebSocket>>();

/** The sockets that are open in a world. */
export function linesOf(world: World): Set<WebSocket> {
  const lines = open.get(world) ?? new Set();
  open.set(world, lines);
  return lines;
}

export function addLine(world: World, socket: WebSocket): void {
  linesOf(world).add(socket);
  socket.on('close', () => linesOf(world).delete(socket));
}

/** Hears what a phone says. What the server fails on ends this line and nothing else. */
export function onMessage(socket: WebSocket, run: (data: RawData, isBinary: boolean) => unknown): void {
  socket.on('message', async (data, isBinary) => {
    try {
      await run(data, isBinary);
    } catch (cause) {
      console.error(cause);
      socket.close(1011);
    }
  });
}
