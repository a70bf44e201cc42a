/*
 * Checks that a page with unsaved input can still be left while its save hangs. The form's save
 * waits on the shared `answer`, so the test decides when the server speaks and how: not at all,
 * with success, or with an `ApiError`. Going back must raise the question over the waiting
 * request, and in the end the stack is down to `/main`.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { KtButton } from '../display/KtButton.tsx';
import { KtLoading } from '../feedback/KtLoading.tsx';
import { useUserRequest } from '../feedback/request.ts';
import { button, held, openApp, opened, toasted } from '../open_app.tsx';
import { useLeaveQuestion } from './useLeaveQuestion.ts';

/**
 * Made anew for each case before the button is tapped, because `save` reads it when it runs.
 */
let answer: ReturnType<typeof held<void>>;
openApp({ pages: { '/change-intro-page': Form } });

/** Something was written on it, and it closes once that is saved. */
function Form() {
  const { entry } = useView();
  const request = useUserRequest();
  useLeaveQuestion(() => true);
  const save = async () => {
    await answer.promise;
    entry.close();
  };
  return <KtButton text="保存" onTap={() => void request(save)} />;
}

/**
 * A dialog has no path, so its kind stands in for it.
 */
const paths = () => stack.entries.map(({ path, kind }) => path ?? kind);

test.each<[string, () => unknown, string[]]>([
  ['nothing', () => {}, ['/main', '/change-intro-page', 'dialog']],
  ['that it is saved', () => answer.resolve(), ['/main']],
  [
    'that it is not',
    async () => {
      answer.reject(new ApiError(-1, '内容不合适'));
      await toasted('内容不合适');
    },
    ['/main', '/change-intro-page', 'dialog'],
  ],
])('who would rather leave than wait is asked, and can answer, while the server tells %s', async (_, tell, left) => {
  answer = held();
  stack.push({ kind: 'page', path: '/change-intro-page' });
  await opened('/change-intro-page');
  await button('保存').click();
  await vi.waitFor(() => expect(KtLoading.state).toBe('shown'));
  stack.back();
  await expect.element(page.getByRole('dialog', { name: '放弃此次编辑？' })).toBeVisible();
  await vi.waitFor(() => expect(KtLoading.state).toBe('idle'));
  await tell();
  await vi.waitFor(() => expect(paths()).toEqual(left));
  // Once it is saved, the page closes and takes the question with it, so with `/main` alone there
  // is nothing left to tap.
  if (left.length > 1) await button('放弃').click();
  await vi.waitFor(() => expect(paths()).toEqual(['/main']));
});
