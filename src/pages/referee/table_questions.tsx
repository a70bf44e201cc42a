import type { ReactNode } from 'react';
import { DirectionType } from '../../common/enums.ts';
import type { MatchLiveTableData } from '../../models/live_tables.ts';
import { type Entry, stack } from '../../navigation/stack.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { type News, openQuestion } from '../../ui/dialogs/openQuestion.ts';
import { ErrorIcon } from '../../ui/display/icons.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { userRequest } from '../../ui/feedback/request.ts';
import { endCall, pauseTables, resumeTables } from './interventions.ts';
import { newsOfCall, newsOfPause, newsOfRound } from './table_news.ts';
import styles from './table_questions.module.css';

// What referees are asked before it is done to a table, as they have seen it. Without one, it is done to all of them.

export const askToPause = (matchId: number, table?: MatchLiveTableData) =>
  askAboutPlay('暂停', matchId, table, pauseTables, '暂停比赛成功', table ? newsOfRound(matchId, table) : nothingNew);

export const askToResume = (matchId: number, table?: MatchLiveTableData) =>
  askAboutPlay('恢复', matchId, table, resumeTables, '正在恢复比赛', table ? newsOfPause(matchId, table) : nothingNew);

/** All tables are meant as they are by then. */
const nothingNew: News = async () => undefined;

export function askToEndCall(matchId: number, table: MatchLiveTableData): void {
  const question = (
    <>
      确定要处理
      <Table {...{ matchId, table }} />
      的呼叫吗？
    </>
  );
  const send = () => endCall(matchId, table.tableid ?? 0);
  ask(question, newsOfCall(matchId, table), send, '处理成功');
}

function askAboutPlay(
  verb: string,
  matchId: number,
  table: MatchLiveTableData | undefined,
  send: typeof pauseTables,
  done: string,
  news: News,
): void {
  const question = (
    <>
      <ErrorIcon size={16} color="var(--alert)" /> 确定要{verb}
      <Table {...{ matchId, table }} />
      比赛吗？
    </>
  );
  ask(question, news, () => send(matchId, table ? (table.tableid ?? 0) : null), done);
}

function ask(question: ReactNode, news: News, run: () => Promise<unknown>, done: string): void {
  // The table may leave the list meanwhile, but its page waits, and a failure is told on whichever is open by then.
  const page = { entry: stack.topPage as Entry };
  const content = (
    <KtText className={styles.question} fontSize="text" color="var(--text-dim)" maxLines={3} textAlign="center">
      {question}
    </KtText>
  );
  const send = async () => {
    await run();
    KtToast.showToast(done);
  };
  openQuestion(news, (answer) =>
    KtCustomDialog.show({
      title: '提示',
      content,
      showCancelButton: true,
      showConfirmButton: true,
      confirmAutoClose: true,
      onConfirm: () => void userRequest(page, () => answer(send)),
    }),
  );
}

/** Where there are two rooms, both have a table of each number. */
function Table({ matchId, table }: { matchId: number; table?: MatchLiveTableData }) {
  if (!table) return '全部';
  const tableId = table.tableid ?? 0;
  const { gameType } = read(MatchDetailsProvider, matchId);
  return (
    <b>
      {DirectionType.getRoomName(tableId, gameType)}
      {DirectionType.getSeatNum(tableId)}号桌
    </b>
  );
}
