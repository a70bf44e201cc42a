import { readFile } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { ReadableStream } from 'node:stream/web';
import { setTimeout as wait } from 'node:timers/promises';
import { type Plugin, type PreviewServer, type RunnableDevEnvironment, runnerImport, type ViteDevServer } from 'vite';
import { type WebSocket, WebSocketServer } from 'ws';

export type Backend = {
  fetch(request: Request): Promise<Response>;
  /** Who talks on a socket with this address, if anybody does. */
  socket(url: URL): ((socket: WebSocket) => void) | undefined;
  stop(): void;
};

/**
 * Runs the development back end inside the Vite server, at the page's own origin: everything below `/~<world>/`. A change
 * in its files restarts it at once, without a reload of the page; its sockets then close with code 1012. A built app
 * that `vite preview` serves has it, too.
 */
export function backend(entry = '/dev/backend/index.ts'): Plugin {
  let load: () => Promise<Backend>;
  return {
    name: 'development-back-end',
    apply: 'serve',

    /** Editors empty a file before they write it, and Vite would go on with the empty one for good. */
    async load(id) {
      if (this.environment.name !== 'ssr' || !id.endsWith('.ts')) return;
      for (let attempt = 0; attempt < 20; attempt++) {
        const code = await readFile(id, 'utf8');
        if (code) return code;
        await wait(10);
      }
    },

    hotUpdate({ modules }) {
      if (this.environment.name !== 'ssr' || !modules.length) return;
      // A change of branches takes files away and puts them back. Vite would go on with their old text and old imports.
      for (const module of modules) this.environment.moduleGraph.invalidateModule(module);
      load().catch((cause) => this.environment.logger.error(String(cause)));
      return [];
    },

    configureServer(server) {
      // evaluated anew only after a change
      const { runner } = server.environments.ssr as RunnableDevEnvironment;
      load = serve(server, () => runner.import(entry));
    },

    async configurePreviewServer(server) {
      const { module } = await runnerImport<{ default: Backend }>(join(server.config.root, entry));
      serve(server, async () => module);
    },
  };
}

/** Hands the server's requests to the back end, and returns what loads it. */
function serve(
  { middlewares, httpServer }: ViteDevServer | PreviewServer,
  evaluate: () => Promise<{ default: Backend }>,
): () => Promise<Backend> {
  const sockets = new WebSocketServer({ noServer: true });
  let current: Backend | undefined;

  const load = async () => {
    const next = (await evaluate()).default;
    if (next !== current) {
      current?.stop();
      for (const socket of sockets.clients) socket.close(1012);
      current = next;
    }
    return next;
  };

  middlewares.use(async (message, response, next) => {
    if (!isOurs(message)) return next();
    try {
      await send(response, await (await load()).fetch(toRequest(message)));
    } catch (cause) {
      next(cause);
    }
  });

  httpServer?.on('upgrade', async (message: IncomingMessage, socket, head) => {
    if (!isOurs(message)) return; // Vite's own
    // A phone may leave at any time, or send what is no frame. That ends its line; an error that nobody hears ends the server.
    const ignore = () => {};
    socket.on('error', ignore);
    const talk = await load()
      .then((loaded) => loaded.socket(toUrl(message)))
      .catch(ignore);
    if (talk) sockets.handleUpgrade(message, socket, head, (line) => talk(line.on('error', ignore)));
    else socket.end('HTTP/1.1 404 Not Found\r\n\r\n');
  });
  httpServer?.on('close', () => current?.stop());
  return load;
}

const isOurs = (message: IncomingMessage) => message.url!.startsWith('/~');
const toUrl = (message: IncomingMessage) => new URL(message.url!, `http://${message.headers.host}`);

function toRequest(message: IncomingMessage): Request {
  const { method, headers } = message;
  const body = method === 'GET' || method === 'HEAD' ? undefined : Readable.toWeb(message);
  return new Request(toUrl(message), { method, headers, body, duplex: 'half' } as RequestInit);
}

async function send(response: ServerResponse, answer: Response): Promise<void> {
  response.writeHead(answer.status, [...answer.headers].flat());
  // What tells its length comes bit by bit; it may break off, or its reader may leave.
  if (answer.body && answer.headers.has('content-length'))
    await pipeline(Readable.fromWeb(answer.body as ReadableStream), response).catch(() => {});
  else response.end(Buffer.from(await answer.arrayBuffer()));
}
