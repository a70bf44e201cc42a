/*
 * Lets two referees open the same matter, has the second phone answer first, and then creates a
 * new matter of the same kind at that table while the first phone still shows its old question.
 * The late answer must be met with a notice and leave the new matter open. The cases share one
 * match and run in order, each going on from the deal where the last one ended.
 */
import { TableState } from '../src/common/enums.ts';
import { atRest, carnival, expect, type Phone, test } from './fixtures.ts';

test.use({ isUnkind: true });

/**
 * `question` opens the dialog that `answer` confirms, `quicker` is what the other referee taps,
 * and `words` is what the late one reads. The order of rows counts: the first dispute is about
 * deal 1, the new one about deal 2, and `endDeal` leads to deal 3, which the second row names.
 */
const cases = [
  {
    why: 'disputes',
    tab: '成绩异议',
    question: '无异议',
    answer: '确认',
    quicker: ['无异议', '确认'],
    words: '第 1 副的异议已处理',
  },
  {
    why: 'disputes',
    tab: '成绩异议',
    question: '改游次',
    answer: '修改成绩',
    quicker: ['无异议', '确认'],
    words: '第 3 副的异议已处理',
  },
  {
    why: 'calls',
    tab: '呼叫裁判',
    question: '关闭',
    answer: '确认',
    quicker: ['关闭', '确认'],
    words: /该桌的呼叫已处理|该桌情况已变化，请重新确认/,
  },
] as const;

test('two referees answer at the same table, and the later answer is not taken for what comes next there', async ({
  phone,
  control,
}) => {
  const other = await phone.another('b');
  await control.setMatch(carnival, { entry_count: 8, per_round_count: 9, isBusy: false });
  await control.goOn(carnival);
  await Promise.all([phone.startAs('13800000008', control), other.startAs('13800000007', control)]);

  const table = async () => (await control.lookAtTable(carnival))!;
  /** Its next deal begins some seconds after the last one. */
  const nextDeal = () =>
    expect
      .poll(async () => {
        // Each look moves the clock on by 2000 first, so the pause between deals is not waited out
        // in real time.
        await control.moveClock(2000);
        return table();
      })
      .toMatchObject({ phase: TableState.handGrabbed });
  const endDeal = async () => {
    await control.endDeal(carnival, [1, 2, 3, 4]);
    await nextDeal();
  };
  const needsReferee = async () => {
    const { phase, seats } = await table();
    // True for either reason, so one check serves disputes and calls. Empty seats count as not
    // calling.
    return phase === TableState.disputed || Object.values(seats).some((seat) => seat?.isCall);
  };

  for (const { why, tab, question, answer, quicker, words } of cases) {
    await test.step(`${question} at a table that ${why}`, async () => {
      await control.needReferee(carnival, 1, why);
      const look = async (one: Phone) => {
        await one.open('/judge-abnormal-event-page', carnival);
        await one.at('/judge-abnormal-event-page').getByRole('tab', { name: tab }).tap();
        if (why === 'disputes') await one.tap('结算');
      };
      await Promise.all([look(phone), look(other)]);
      await phone.tap(question);
      await expect(phone.button(answer)).toBeVisible();

      // Begun before the other referee answers, as the notice may come at any time from then on.
      const told = phone.page.getByText(words).first().waitFor(); // looks at each frame: it is gone after two seconds
      for (const name of quicker) await other.tap(name);
      await expect.poll(needsReferee).toBe(false);
      // A dispute stands after a finished deal, so the next one just has to begin. A call comes
      // during a deal, which must be ended first.
      await (why === 'calls' ? endDeal() : nextDeal());
      await control.needReferee(carnival, 1, why);
      // The news may come before the finger.
      await Promise.race([phone.tap(answer).catch(() => {}), told]);
      // The new matter must still be open: the late answer has not settled it.
      expect(await atRest(needsReferee)).toBe(true);
      await told;
      await expect(phone.top).toContainText(why === 'disputes' ? `第 ${(await table()).game} 副` : '呼叫裁判中');
      // Clears the new dispute, so that the next case begins with a fresh deal.
      if (why === 'disputes') await endDeal();
    });
  }
});
