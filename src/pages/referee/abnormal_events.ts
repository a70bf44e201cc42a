import type { AbnormalEventProvider } from '../../state/referee.ts';

/** Why a table needs a referee, by the server's codes. */
export const AbnormalEvent = { refereeCall: 1, timeOut: 2, objection: 3 } as const;
export type AbnormalEvent = (typeof AbnormalEvent)[keyof typeof AbnormalEvent];

type Kind = {
  fromType: AbnormalEvent;
  title: string;
  /** What the hall is asked for. */
  filter: { isReferee?: true; isTimeOut?: true; isObjected?: true };
  count: (counts: AbnormalEventProvider) => number | null;
};

const calls: Kind = {
  fromType: AbnormalEvent.refereeCall,
  title: '呼叫裁判',
  filter: { isReferee: true },
  count: ({ refereeCount }) => refereeCount,
};
const scores: Kind[] = [
  {
    fromType: AbnormalEvent.timeOut,
    title: '成绩超时',
    filter: { isTimeOut: true },
    count: ({ timeoutCount }) => timeoutCount,
  },
  {
    fromType: AbnormalEvent.objection,
    title: '成绩异议',
    filter: { isObjected: true },
    count: ({ objectedCount }) => objectedCount,
  },
];

/** With cards in their hands, players enter the scores: late, or not all of one mind. */
export const abnormalEvents = (isPokerCard: boolean): Kind[] => (isPokerCard ? [calls, ...scores] : [calls]);
