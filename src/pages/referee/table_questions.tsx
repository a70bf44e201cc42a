import type { ReactNode } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { DirectionType } from '../../common/enums.ts';
import { type Entry, stack } from '../../navigation/stack.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { ErrorIcon } from '../../ui/display/icons.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { userRequest } from '../../ui/feedback/request.ts';
import styles from './table_questions.module.css';

// What referees are asked before it is done to a table. Without a table, it is done to all of them.

export const askToPause = (matchId: number, tableId: number | null = null) =>
  askAboutPlay('暂停', { matchId, tableId }, () => HttpApi.stopMatch(matchId, tableId), '暂停比赛成功');

export const askToResume = (matchId: number, tableId: number | null = null) =>
  askAboutPlay('恢复', { matchId, tableId }, () => HttpApi.resumeMatch(matchId, tableId), '正在恢复比赛');

export function askToEndCall(matchId: number, tableId: number): void {
  const question = (
    <>
      确定要处理
      <Table {...{ matchId, tableId }} />
      的呼叫吗？
    </>
  );
  ask(question, () => HttpApi.sendMatchCallRefereeFinish(matchId, tableId), '处理成功');
}

type Which = { matchId: number; tableId: number | null };

function askAboutPlay(verb: string, which: Which, run: () => Promise<unknown>, done: string): void {
  const question = (
    <>
      <ErrorIcon size={16} color="var(--alert)" /> 确定要{verb}
      <Table {...which} />
      比赛吗？
    </>
  );
  ask(question, run, done);
}

function ask(question: ReactNode, run: () => Promise<unknown>, done: string): void {
  // The table may leave the list meanwhile, but its page waits, and a failure is told on whichever is open by then.
  const page = { entry: stack.topPage as Entry };
  KtCustomDialog.show({
    title: '提示',
    content: (
      <KtText className={styles.question} fontSize="text" color="var(--text-dim)" maxLines={3} textAlign="center">
        {question}
      </KtText>
    ),
    showCancelButton: true,
    showConfirmButton: true,
    confirmAutoClose: true,
    onConfirm() {
      void userRequest(page, async () => {
        await run();
        KtToast.showToast(done);
      });
    },
  });
}

/** Where there are two rooms, both have a table of each number. */
function Table({ matchId, tableId }: Which) {
  if (tableId === null) return '全部';
  const { gameType } = read(MatchDetailsProvider, matchId);
  return (
    <b>
      {DirectionType.getRoomName(tableId, gameType)}
      {DirectionType.getSeatNum(tableId)}号桌
    </b>
  );
}
