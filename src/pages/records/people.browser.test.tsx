/*
 * Tests the search for a teammate and the editing of notes where requests overlap or fail. Server
 * calls are replaced, so that each test decides when an answer comes and whether it is a refusal.
 * What was really sent is checked at the end of each test by the recorded calls.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import type { RemarkInfo, SearchTeammateData } from '../../models/users.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { button, openApp, toasted } from '../../ui/open_app.tsx';
import AddTeammatePage from './AddTeammatePage.tsx';
import PlayNotesPage from './PlayNotesPage.tsx';

openApp({
  pages: {
    '/add-teammate-page': AddTeammatePage,
    '/play-notes-page': PlayNotesPage,
  },
});

test('of two searches the later one counts, and whoever was found stays until somebody can be added', async () => {
  // Keeps the resolve function of each search under its keyword, which lets the test answer them
  // in the reverse order.
  const answers = new Map<string, (players: Partial<SearchTeammateData>[]) => void>();
  vi.spyOn(HttpApi, 'searchTeammate').mockImplementation(
    (keyword) => new Promise((resolve) => answers.set(keyword, resolve as never)),
  );
  const add = vi.spyOn(HttpApi, 'addTeammate').mockRejectedValueOnce(new ApiError(-1, '不行')).mockResolvedValue();
  const entry = stack.push({ kind: 'page', path: '/add-teammate-page' });
  const field = page.getByPlaceholder('请输入参赛者手机号码或ID');
  for (const keyword of ['1', '2']) await field.fill(keyword).then(() => userEvent.keyboard('{Enter}'));
  await vi.waitFor(() => expect(answers.size).toBe(2));
  answers.get('2')!([{ id: 2, mnick: '乙' }]);
  await expect.element(page.getByText('乙')).toBeVisible();
  // The answer to the older search comes last. Had it replaced the player found, the calls below
  // would carry the id 1 instead of 2.
  answers.get('1')!([{ id: 1, mnick: '甲' }]);

  await button('添加').click();
  await toasted('不行');
  await button('添加').click();
  // The refused attempt must leave the page open; only the successful one closes it.
  await vi.waitFor(() => expect(entry.mounted).toBe(false));
  expect(add.mock.calls).toEqual([[2], [2]]);
});

test('a note keeps what was typed until it is sent or given up', async () => {
  const notes: Partial<RemarkInfo>[] = [
    { dstuid: 1, mnick: '甲', remark: '稳' },
    { dstuid: 2, mnick: '乙', remark: null },
  ];
  // Gives copies, as a server would: each renewal brings new note objects, for which no drafts are
  // held.
  vi.spyOn(KtWsApi, 'getRemarkList').mockImplementation(async () => notes.map((note) => ({ ...note }) as RemarkInfo));
  const modify = vi
    .spyOn(KtWsApi, 'modifyRemark')
    .mockRejectedValueOnce(new ApiError(-1, '太长'))
    .mockResolvedValue(null);
  stack.push({ kind: 'page', path: '/play-notes-page' });
  const fields = page.getByRole('textbox');
  const confirm = button('确认');

  await button('编辑').click();
  await confirm.nth(1).click(); // there is no note, and nothing was typed
  await fields.first().fill('很稳');
  await confirm.first().click();
  await toasted('太长');
  await expect.element(fields.first()).toHaveValue('很稳');

  await button('取消').click();
  await button('编辑').click();
  await expect.element(fields.first()).toHaveValue('稳');
  await fields.first().fill('');
  // Changed before the click, because the list is renewed right after the success and has to find
  // the new remark.
  notes[0].remark = '';
  await confirm.first().click();
  await toasted('请求成功');
  await expect.element(fields.first()).toHaveValue('');
  // The confirm on the second note is missing here, which proves that it sent nothing, and the
  // emptied remark was sent as an empty text.
  expect(modify.mock.calls).toEqual([
    [1, '很稳'],
    [1, ''],
  ]);
});
