// What reaches the servers in each second when a whole hall loses them? npm run bench -- restart
// A server of card tables restarts under 300 phones: for three seconds it refuses their lines, for twelve more it takes them and
// closes them after the login.
import { WebSocket, WebSocketServer } from 'ws';
import { Decoder, Encoder } from '../net/frame.ts';
import { GameChannel } from '../net/game_message.ts';
import { playOutages } from './outages.ts';

console.log('1000 phones, in each second:', await playOutages(1000));
console.log('The same with a server that refuses everything:', await playOutages(1000, true));

const phones = 300;
const login = 3;
const snapshot = 4099;
/** Whoever storms the server is stopped before the machine has no ports left. */
const mostLines = 10_000;

let start = 0;
let back = 0;
const linesInSecond: number[] = [];
const second = () => Math.floor((performance.now() - start) / 1000);

globalThis.WebSocket = class extends WebSocket {
  constructor(url: string) {
    super(url);
    if (start) linesInSecond[second()] = (linesInSecond[second()] ?? 0) + 1;
  }
} as never;

function open(serves: () => boolean): Promise<WebSocketServer> {
  const server = new WebSocketServer({ host: '127.0.0.1', port: 47_613 });
  server.on('connection', (line) => {
    line.on('message', (frame: Buffer) => {
      const [main] = Decoder.gameDecode(new Uint8Array(frame));
      if (main) line.send(Encoder.gameEncode(main, main === 2 ? login : snapshot, new Uint8Array()));
      else line.send(new Uint8Array(frame)); // a heartbeat
      if (!serves()) line.close();
    });
  });
  return new Promise((resolve) => server.once('listening', () => resolve(server)));
}

/** Deals with its line as the card table does. */
function addPhone(): void {
  const channel = new GameChannel();
  const onConnected = () => channel.sendLogin(1, 'token');
  const onDisconnected = () => channel.reconnect();
  channel.updateUrl('ws://127.0.0.1:47613/');
  channel.init();
  channel.regester(2, login, () => {
    channel.onConnected();
    channel.manager?.sendMessage(Encoder.gameEncode(17, 1, new Uint8Array()));
  });
  channel.regester(17, snapshot, () => {
    channel.onJoined();
    back++;
  });
  void channel.connect({ onConnected, onDisconnected });
}

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
const total = () => linesInSecond.reduce((sum, lines = 0) => sum + lines, 0);

const server = await open(() => true);
for (let i = 0; i < phones; i++) addPhone();
while (back < phones) await wait(50);

back = 0;
start = performance.now();
server.close();
for (const line of server.clients) line.terminate();
await wait(3000);
await open(() => second() >= 15);
while (back < phones && total() < mostLines && second() < 40) await wait(50);

console.log(`a server of card tables restarts, lines: ${Array.from(linesInSecond, (lines = 0) => lines).join(', ')}`);
console.log(`${back} of ${phones} phones are back after ${((performance.now() - start) / 1000).toFixed(1)} s`);
process.exit();
