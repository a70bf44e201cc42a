import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { button, openApp } from '../open_app.tsx';
import { chooseTime } from './chooseTime.tsx';

openApp();

test.each([
  ['March', new Date(2027, 2, 31, 19, 30)],
  ['February of a leap year', new Date(2028, 1, 29, 9, 5)],
])('the last day of %s can be chosen, and no later one', async (_, last) => {
  const answer = chooseTime(last);
  const days = page.getByLabelText('日', { exact: true }).getByRole('option');
  await expect.element(days.last()).toHaveTextContent(String(last.getDate()));
  await button('确认').click();
  expect(await answer).toEqual(last);
});
