import { servers } from '../common/servers.ts';

/**
 * In development the phone's clock is its world's, also when that is moved: match cards and whatever expires count with
 * the phone's own.
 */
let ahead = 0;
const realTime = Date.now;
Date.now = () => realTime() + ahead;
window.Date = new Proxy(Date, {
  construct: (date, given) => Reflect.construct(date, given.length ? given : [Date.now()]),
});

function listen(): void {
  const clock = new WebSocket(servers.webPage('/clock').replace('http', 'ws'));
  clock.onmessage = ({ data }) => {
    ahead = Number(data);
  };
  clock.onclose = () => setTimeout(listen, 1000); // the server has started again, or all lines were cut
}
listen();
