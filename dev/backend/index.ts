/*
 * Answers HTTP requests and opens sockets for whichever world the address names. Both `fetch` and
 * `socket` let `find` split the address first; without a world a request gets a 404 and a socket
 * gets undefined. The rest of the path then picks the API, a folder of files, a socket handler or
 * one of the `controls`.
 */
import type { Backend } from '../plugin.ts';
import { answerApi } from './api.ts';
import { sendUpdate } from './areas/app.ts';
import { controls, sockets, type World } from './areas/index.ts';
import { keepTime } from './match/steps.ts';
import { Refusal } from './world/area.ts';
import { sendFile, sendUpload } from './world/files.ts';
import { addLine } from './world/lines.ts';
import { Worlds } from './worlds.ts';

/** A whole small platform: its HTTP API, sockets, files and web pages, once for each world, at `/~<world>/…`. */
export function createBackend(worlds: Worlds): Backend {
  const find = (url: URL) => {
    // `/~logins/control/matches` gives the name `logins` and the path `control/matches`. Without a
    // slash after the name nothing matches, and the empty list leaves the name undefined.
    const [, name, path] = /^\/~([\w-]{1,60})\/(.*)/.exec(url.pathname) ?? [];
    return name ? { world: worlds.get(name), home: `${url.origin}/~${name}`, path } : undefined;
  };

  return {
    async fetch(request) {
      const place = find(new URL(request.url));
      if (!place) return new Response(null, { status: 404 });
      const { world, home, path } = place;
      // The first alternative that fits wins, so longer prefixes stand before shorter ones: with
      // `dist` first, `dist/updates/x` would be taken for the file `updates/x`.
      const [, server, rest] =
        /^(ztsm-api\/api\/v1|dist\/updates|dist|cdn\/uploads|cdn\/content|cdn|control)\/(.*)/.exec(path) ?? [];
      switch (server) {
        case 'ztsm-api/api/v1':
          return answerApi(world, rest, request, home);
        case 'dist/updates':
          return sendUpdate(world, home, rest);
        case 'dist':
          return sendFile('dev/web', rest);
        case 'cdn/uploads':
          return sendUpload(world, rest);
        case 'cdn/content':
          return sendFile('dev/content/media', rest, request.headers.get('range'));
        case 'cdn':
          return sendFile('public', rest);
        case 'control':
          return control(world, rest, request);
        default:
          return new Response(null, { status: 404 });
      }
    },

    socket(url) {
      const place = find(url);
      if (!place || !Object.hasOwn(sockets, place.path)) return undefined;
      const talk = sockets[place.path];
      return (socket) => {
        addLine(place.world, socket);
        keepTime(place.world);
        talk(place.world, socket);
      };
    },

    stop: () => worlds.stop(),
  };
}

/** Runs one of the `controls`, with the values that came as a JSON list. */
async function control(world: World, name: string, request: Request): Promise<Response> {
  if (!Object.hasOwn(controls, name)) return new Response(null, { status: 404 });
  const run = (controls as Record<string, (world: World, ...values: unknown[]) => unknown>)[name];
  try {
    // The list is spread after the world, so `[7, true]` calls the control with `(world, 7,
    // true)`. `Response.json` throws on undefined, hence the null.
    return Response.json((await run(world, ...(await request.json()))) ?? null);
  } catch (cause) {
    // A Refusal is an expected answer and isn't logged. The caller gets a 409 with the message
    // either way, also when the body isn't JSON.
    if (!(cause instanceof Refusal)) console.error(cause);
    return new Response((cause as Error).message, { status: 409 });
  }
}

// The servers of tests set an empty folder: they keep their worlds in memory.
export default createBackend(new Worlds(process.env.WORLDS ?? '.worlds'));
