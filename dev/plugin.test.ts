/*
 * Runs the plugin in a real Vite server and talks to it over real sockets. The entry file lies in
 * a temporary folder and adds an echo socket to the back end, whose greeting tells which text of
 * the file is running. The tests share this server and must keep their order: the first ones
 * expect 'hello', the later ones rewrite the file to 'welcome' and 'good day'.
 */
import { once } from 'node:events';
import { mkdtempSync, realpathSync, rmSync, writeFileSync } from 'node:fs';
import { createConnection } from 'node:net';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { createServer } from 'vite';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { control } from './control.ts';
import { backend } from './plugin.ts';

/**
 * The temporary folder is a link on some systems, while Vite goes by real paths.
 */
const root = realpathSync(mkdtempSync(join(tmpdir(), 'backend-')));
/**
 * The spread matters: it makes a new object whenever the file is evaluated, and the plugin
 * restarts only when it gets another object than before.
 */
const entry = (greeting: string) =>
  writeFileSync(
    join(root, 'entry.ts'),
    `import { sockets } from '${resolve('dev/backend/areas/index.ts')}';
     sockets.echo = (world, socket) => {
       socket.on('message', (data) => socket.send('${greeting} ' + data));
     };
     import backend from '${resolve('dev/backend/index.ts')}';
     export default { ...backend };`,
  );
entry('hello');
/**
 * Port 0 asks the system for a free one. Without a configuration file only this one plugin is
 * added.
 */
const server = await createServer({
  root,
  configFile: false,
  mode: 'test',
  logLevel: 'error',
  server: { port: 0 },
  plugins: [backend('/entry.ts')],
});
let address = '';
beforeAll(async () => {
  await server.listen();
  // Known only once the server listens. The closing slash goes, because the paths begin with one.
  address = server.resolvedUrls!.local[0].slice(0, -1);
});
afterAll(() => server.close());

const connect = (path: string) => new WebSocket(address.replace('http', 'ws') + path);
/**
 * Needs a socket that is not open yet, since 'open' comes only once.
 */
async function talk(socket: WebSocket, text: string): Promise<string> {
  await once(socket, 'open');
  socket.send(text);
  return String((await once(socket, 'message'))[0]);
}

test('a socket belongs to one world: only there can its line be cut', async () => {
  const socket = connect('/~a/echo');
  expect(await talk(socket, 'a')).toBe('hello a');
  await control(address, 'b').cutLines();
  expect(socket.readyState).toBe(WebSocket.OPEN);
  await control(address, 'a').cutLines();
  // A client reports 1006 when the line ends without a closing frame.
  expect((await once(socket, 'close'))[0]).toBe(1006);
});

test('nobody answers on an unknown path', async () => {
  // The refused handshake arrives as an 'error' event; once resolves with it because it is the
  // event waited for.
  const [error] = await once(connect('/~a/nobody'), 'error');
  expect(error.message).toContain('404');
});

test('a message that nobody can read ends its own line, not the server', async () => {
  // The server runs in this process, so its complaint can be caught and counted here.
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {});
  const socket = connect('/~a/game');
  await once(socket, 'open');
  socket.send(Uint8Array.of(1, 2, 3));
  expect((await once(socket, 'close'))[0]).toBe(1011);
  expect(complaint).toHaveBeenCalledOnce();
  complaint.mockRestore();
  // A new line still gets its answer, so the server has survived.
  expect(await talk(connect('/~a/echo'), 'a')).toBe('hello a');
});

/**
 * Written by hand, because a proper client would not send such broken hosts and frames.
 */
const upgrade = (path: string, host = 'localhost') =>
  `GET ${path} HTTP/1.1\r\nHost: ${host}\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n` +
  'Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n';

// Each row has the request, perhaps a frame to send after it, and the status expected. With 101
// the handshake succeeds and only the frame is at fault; with 404 it never comes to a socket.
test.each([
  ['an address that is none', [upgrade('/~a/echo', '[')], /404/],
  ['a socket that only JavaScript knows', [upgrade('/~a/__proto__')], /404/],
  ['a frame that is none', [upgrade('/~a/echo'), '\xff\xff\xff'], /101/],
  ['a text that is none', [upgrade('/~a/echo'), '\x81\x82\0\0\0\0\xff\xff'], /101/],
])('%s ends its own line, not the server', async (_, [request, frame = ''], answer) => {
  const line = createConnection(Number(new URL(address).port), 'localhost');
  line.write(request);
  expect(String((await once(line, 'data'))[0])).toMatch(answer);
  // In latin1 each character becomes one byte; in UTF-8 '\xff' would become two.
  line.write(frame, 'latin1');
  // Reads on and drops the rest, so that no unread data holds back the close.
  await once(line.resume(), 'close');
  expect(await talk(connect('/~a/echo'), 'a')).toBe('hello a');
});

test('a change restarts the back end: sockets close and find the new one', async () => {
  const socket = connect('/~a/echo');
  await talk(socket, 'a');
  entry('welcome');
  // The code with which the plugin closes the sockets of a replaced back end.
  expect((await once(socket, 'close'))[0]).toBe(1012);
  expect(await talk(connect('/~a/echo'), 'a')).toBe('welcome a');
});

test('a file that was taken away and put back, as another branch does, is read anew', async () => {
  await talk(connect('/~a/echo'), 'a');
  rmSync(join(root, 'entry.ts'));
  await wait(300); // until that is noticed
  entry('good day');
  // The new file is noticed a little later, so new sockets ask until the greeting has changed.
  await expect.poll(() => talk(connect('/~a/echo'), 'a')).toBe('good day a');
});
