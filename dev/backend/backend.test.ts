/*
 * Drives the whole backend through real Request objects, with no server listening. Each test
 * builds its own Worlds through start, and its paths go to world a, named by ~a in the address.
 * Control calls change the state behind the endpoints, and later answers show the effect. Only the
 * restart test hands over a folder, which two backends use one after the other.
 */
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { createBackend } from './index.ts';
import { now } from './world/basics.ts';
import { keepUpload } from './world/files.ts';
import { Worlds } from './worlds.ts';

const api = 'ztsm-api/api/v1/';

function start(folder?: string) {
  const worlds = new Worlds(folder);
  const backend = createBackend(worlds);
  const ask = (path: string, init?: RequestInit) =>
    backend.fetch(new Request(`http://localhost:5173/~a/${path}`, init));
  return {
    ask,
    world: worlds.get('a'),
    stop: backend.stop,
    // The arguments travel as one JSON array, so a control without arguments, such as reset, still
    // posts [].
    control: async (name: string, ...values: unknown[]) =>
      (await ask(`control/${name}`, { method: 'POST', body: JSON.stringify(values) })).json(),
    preLogin: async (fields: Record<string, string>) => {
      const body = new FormData();
      for (const [name, value] of Object.entries(fields)) body.append(name, value);
      return (await ask(`${api}users/preLogin`, { method: 'POST', body })).json();
    },
  };
}

test('a phone learns where the other servers of its world are', async () => {
  const { code, data } = await start().preLogin({ scene_type: '1' });
  expect(code).toBe(0);
  expect(data.game_env_config).toMatchObject({
    cdn_base_url: 'http://localhost:5173/~a/cdn',
    game_ws_ip: 'localhost',
    game_ws_port: '5173',
    game_ws_route: '~a/hall',
  });
});

// Missing, empty, not a number and not whole: all four get the same answer, which names the field.
test.each<Record<string, string>>([{}, { scene_type: '' }, { scene_type: 'one' }, { scene_type: '1.5' }])(
  'input that the endpoint table does not allow is refused: %o',
  async (fields) => {
    expect(await start().preLogin(fields)).toMatchObject({ code: -1, message: '参数有误：scene_type', data: null });
  },
);

test.each([
  ['failure', 500, ''],
  ['rubbish', 200, '<html><title>502 Bad Gateway</title></html>'],
  [{ code: -99, message: '过期' }, 200, '{"code":-99,"message":"过期","data":null,"errorData":null}'],
])('an operation can be made to answer with %o, until it is mended', async (reply, status, text) => {
  const { ask, control } = start();
  // The fault is set by the last part of the endpoint's path and stays until null is set for it. A
  // reply given as an object comes back with data and errorData filled in as null.
  await control('setFault', 'getFunctionInfo', { reply });
  const broken = await ask(`${api}information/getFunctionInfo`);
  expect([broken.status, await broken.text()]).toEqual([status, text]);
  await control('setFault', 'getFunctionInfo', null);
  expect(await (await ask(`${api}information/getFunctionInfo`)).json()).toMatchObject({ code: 0 });
});

test('a world outlives a restart, and a reset makes it fresh', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'worlds-'));
  const first = start(folder);
  await first.control('switchSection', 'mine_section', false);
  await first.control('moveClock', 3_600_000);
  first.stop();

  const second = start(folder);
  const statuses = async () => {
    const { data } = await (await second.ask(`${api}information/getFunctionInfo`)).json();
    return data.map(({ status }: { status: number }) => status);
  };
  expect(await statuses()).toEqual([2, 2, 2, 2, 1]);
  // With the real time frozen at 1,000,000, the saved shift of 3,600,000 gives exactly 4,600,000.
  // Real timers return before the next request, since faked ones would hold up whatever waits for
  // a timeout.
  vi.useFakeTimers({ now: 1_000_000 });
  expect(now(second.world)).toBe(4_600_000);
  vi.useRealTimers();
  await second.control('reset');
  expect(await statuses()).toEqual([2, 2, 2, 2, 2]);
  second.stop();
});

test('uploads come back to everybody, but never as a page', async () => {
  const { ask, world } = start();
  const fetchUpload = async (type: string) => {
    const { key, file } = await keepUpload(world, 'http://localhost:5173/~a', new Blob(['掼'], { type }));
    expect(file).toBe(`http://localhost:5173/~a/cdn/uploads/${key}`);
    const response = await ask(`cdn/uploads/${key}?x-oss-process=image/resize,w_90`);
    return [
      response.headers.get('content-type'),
      response.headers.get('access-control-allow-origin'),
      await response.text(),
    ];
  };
  expect(await fetchUpload('image/png')).toEqual(['image/png', '*', '掼']);
  // A browser would open text/html as a page of this origin, so the type is replaced while the
  // bytes stay the same.
  expect(await fetchUpload('text/html')).toEqual(['application/octet-stream', '*', '掼']);
});

// URL parsing resolves a plain "..", but "..%2f" reaches the backend as part of a name. Every
// plain object inherits "constructor", so a careless lookup of uploads would find something there.
test.each([
  ['cdn/assets/images/logo.png', 200],
  ['dist/user-terms.html', 200],
  ['cdn/..%2fpackage.json', 404],
  ['cdn/uploads/constructor', 404],
  ['dist', 404],
  [`${api}users/nobody`, 404],
])('%s answers %i', async (path, status) => {
  expect((await start().ask(path)).status).toBe(status);
});
