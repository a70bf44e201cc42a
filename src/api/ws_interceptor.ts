import { KtAudio } from '../common/audio.ts';
import { OperatorResult, SystemMessageType } from '../common/enums.ts';
import {
  AccountExceptionEvent,
  CheckInSuccessEvent,
  CommunityUnReviewCountEvent,
  KtEvent,
  MsgCountEvent,
  NewsEvent,
  RefreshUserInfoEvent,
  UnionUnReviewCountEvent,
  UserLoginDeviceEvent,
} from '../common/events.ts';
import { KtLocalizations } from '../common/language.ts';
import { logger } from '../common/logger.ts';
import { any, decode, digits, int, type Model, map, record, text } from '../models/fields.ts';

/** What the hall sends: the reply to a request, or a push, which has a `cmd`. */
export type Frame = Model<typeof Frame>;
const Frame = record({
  id: text,
  cmd: text,
  params: map(any),
  result: map(any),
  error: record({ code: int, message: text, errorData: any }),
});

/** Reads whatever comes in. What the server says on its own becomes an event; a frame that can't be read is nothing. */
export function readFrame(json: string): Frame | null {
  try {
    const frame = decode(Frame, JSON.parse(json));
    pushes[frame.cmd ?? '']?.(frame);
    if (frame.error) void checkAccount(frame.error.code);
    return frame;
  } catch {
    // The cause would quote the frame, which may hold a secret.
    logger.error('[KtWsInterceptor] a frame that can not be read');
    return null;
  }
}

/** Of a message only its type is sure to be told. */
const UnreadMessage = record({
  message_data: record({ message: record({ message_type: digits, operator_result: digits }) }),
});
const CheckedTicket = record({ qrcode_value: record({ match_id: digits }) });
const SeatTaken = record({ uid: digits, token: text, serverid: digits });

/** Where dozens are let in one after the other, each of them is news. */
const shortestPause = 3000;

/** How to tell all that is open of something: after that pause, and while more and more comes, every few seconds. */
function teller(event: () => object) {
  let isTelling = false;
  let toldAt = Number.NEGATIVE_INFINITY;
  return (pause = 0, rest = shortestPause) => {
    const tell = () => {
      isTelling = false;
      toldAt = performance.now();
      KtEvent.fire(event());
    };
    if (!isTelling) setTimeout(tell, Math.max(pause, rest && toldAt + rest - performance.now()));
    isTelling = true;
  };
}

const tellNews = teller(() => new NewsEvent());
/** After a break: what the hall had to say meanwhile is lost. A whole hall of phones doesn't ask in the same moment. */
export const catchUp = () => tellNews(Math.random() * 2000, 0);

const refreshUser = () => KtEvent.fire(new RefreshUserInfoEvent());

const { communityJoinRequest, allianceJoinRequest } = SystemMessageType;
const countMessages = teller(() => new MsgCountEvent(false));
const countRequests: Record<number, ReturnType<typeof teller> | undefined> = {
  [communityJoinRequest]: teller(() => new CommunityUnReviewCountEvent()),
  [allianceJoinRequest]: teller(() => new UnionUnReviewCountEvent()),
};

const pushes: Record<string, (frame: Frame) => void> = {
  'ZTSM_SERVER_API@new_unread_message'({ params }) {
    const message = decode(UnreadMessage, params ?? {}).message_data?.message;
    const { message_type: type, operator_result } = message ?? {};
    const countRequest = countRequests[type ?? 0];
    // A request comes again once it is decided or withdrawn: there is nothing new to hear of.
    const isSettled = countRequest && operator_result != null && operator_result !== OperatorResult.waiting;
    countMessages();
    if (!isSettled) void KtAudio.instance.notify();
    countRequest?.();
    tellNews(Math.random() * 1000); // any message may tell of something that somebody has changed
  },
  'ZTSM_SERVER_API@check_match_ticket_finish'({ params }) {
    const matchId = decode(CheckedTicket, params ?? {}).qrcode_value?.match_id;
    if (matchId != null) KtEvent.fire(new CheckInSuccessEvent(matchId));
  },
  'ZTSM_SERVER_API@checkPassportInfo': refreshUser,
  'ZTSM_SERVER_API@user_info_update': refreshUser,
  /** With an id it is the reply to this phone's own request. */
  user_login_device({ id, result }) {
    if (id || !result) return;
    const { uid, token, serverid } = decode(SeatTaken, result);
    if (uid !== null && token !== null) KtEvent.fire(new UserLoginDeviceEvent(uid, token, serverid ?? undefined));
  },
};

const accountCodes: Record<number, 'tokenExpired_hint' | 'repeatLogin_hint'> = {
  [-10001]: 'tokenExpired_hint',
  [-10003]: 'tokenExpired_hint',
  [-10004]: 'repeatLogin_hint',
};

async function checkAccount(code: number | null): Promise<void> {
  const reason = accountCodes[code ?? 0];
  if (!reason) return;
  logger.error(`${reason === 'repeatLogin_hint' ? 'WS 重复登录' : 'WS token过期'}: ${code}`);
  KtEvent.fire(new AccountExceptionEvent(await accountHint(code)));
}

/** What the user is told whose login the hall refuses with that code. */
export const accountHint = async (code: number | null): Promise<string> =>
  (await KtLocalizations.getLocalizations())[accountCodes[code ?? 0] ?? 'tokenExpired_hint'];
