import { AskAgainEvent, KtEvent, MsgCountEvent, RefreshUserInfoEvent } from '../common/events.ts';
import { forgetMemory } from '../common/preferences.ts';
import { SharedLoad } from '../common/shared_load.ts';
import { KtLocalStorage } from '../common/store.ts';
import { answerHttp } from '../net/fake_http.ts';
import { FakeSocket } from '../net/fake_socket.ts';
import { httpManager } from '../net/http.ts';
import { fakePlatform } from '../platform/fake.ts';
import { UserAuthInfo } from '../state/account.ts';
import { read } from '../state/holder.ts';
import { SimulatedTime } from './hall_hour.ts';
import { UpToDate } from './up_to_date.ts';
import { KtWsManager } from './ws_manager.ts';

const second = 1000;
const tenth = 100;
/**
 * For a minute no request is answered, beginning with the one that a message makes all phones send in the same moment. Forty
 * seconds later the hall ends all lines, and takes none for three seconds.
 */
const [httpEnds, httpReturns, hallEnds, hallReturns, end] = [20, 80, 120, 123, 140].map((time) => time * second);
const answers = { getFunctionInfo: [], getUnreadCount: {}, getUserInfo: { user_id: 1, user_token: 'T' } };

/**
 * A whole hall loses its servers, or one of them is so busy that it refuses everything. Each phone lies on a page that asks for
 * something every five seconds, and for something else until it has that. They don't hear of each other, so that they can live
 * one after the other, in simulated time. Answers what reaches the servers in each second.
 */
export async function playOutages(phones: number, isBusy = false) {
  const tenths = () => new Array<number>(end / tenth).fill(0);
  const [requests, lines] = [tenths(), tenths()];
  let lastToHear = 0;
  const time = new SimulatedTime();
  let hearsAfter: number | undefined;
  let start = 0;
  const now = () => performance.now() - start;
  const isIn = (from: number, to: number) => now() >= from && now() < to;

  answerHttp((name) => {
    requests[Math.floor(now() / tenth)]++;
    if (isIn(httpEnds, httpReturns)) return isBusy ? '{"code":-7,"message":"系统繁忙"}' : null;
    if (name === 'getUnreadCount' && now() < hallEnds) hearsAfter ??= now() - httpReturns;
    return answers[name as keyof typeof answers] ?? {};
  });
  globalThis.WebSocket = class extends FakeSocket {
    constructor(url: string) {
      super(url);
      lines[Math.floor(now() / tenth)]++;
      time.after(50, () => {
        if (this.readyState !== 0) return;
        if (isIn(hallEnds, hallReturns)) this.end();
        else this.open();
      });
    }
    override send(data: string) {
      const { id } = JSON.parse(data);
      time.after(50, () => this.readyState === 1 && this.receive(JSON.stringify({ id, result: {} })));
    }
  } as never;

  const upToDate = new UpToDate(async () => {});
  const subscriptions = [
    KtEvent.on(AskAgainEvent, upToDate.askAgain),
    KtEvent.on(MsgCountEvent, upToDate.countMessages),
    KtEvent.on(RefreshUserInfoEvent, upToDate.reloadUser),
  ];
  fakePlatform();
  forgetMemory();
  await KtLocalStorage.setToken('T');
  await KtLocalStorage.setUserId(1);
  read(UserAuthInfo).initData({ user_id: 1, user_token: 'T' } as never);
  for (let i = 0; i < phones; i++) {
    start = performance.now();
    FakeSocket.all = [];
    void KtWsManager.connect('ws://hall.test/hall');
    await time.pass(Math.random() * 5 * second);
    const polling = setInterval(() => httpManager.get('match/any').catch(() => {}), 5 * second);
    await time.pass(httpEnds - now());
    hearsAfter = undefined;
    KtEvent.fire(new MsgCountEvent(false));
    const page = new SharedLoad();
    void page.run(() => httpManager.get('match/other'));
    await time.pass(hallEnds - now());
    lastToHear = Math.max(lastToHear, hearsAfter ?? Number.POSITIVE_INFINITY);
    FakeSocket.last.end();
    await time.pass(end - now());
    clearInterval(polling);
    void KtWsManager.dispose();
    await time.pass(60 * second);
  }
  for (const subscription of subscriptions) subscription.cancel();
  time.end();

  const tell = (all: number[], from: number, to = end) => {
    const part = all.slice(from / tenth, to / tenth);
    const seconds = Array.from({ length: (to - from) / second }, (_, i) => part.slice(10 * i, 10 * i + 10));
    const sums = seconds.map((counts) => counts.reduce((sum, count) => sum + count));
    return `${sums.join(' ')}; in a tenth of a second up to ${Math.max(...part)}`;
  };
  return {
    'requests without an answer': tell(requests, httpEnds, httpReturns),
    'requests once they are answered': tell(requests, httpReturns, httpReturns + 10 * second),
    'seconds until the last phone has its answer': lastToHear / second,
    'lines to the hall that restarts': tell(lines, hallEnds),
    'requests after that': tell(requests, hallEnds),
  };
}
