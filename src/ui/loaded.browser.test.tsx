import { StrictMode, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { HallLoginEvent, KtEvent } from '../common/events.ts';
import { StackHost } from '../navigation/host.tsx';
import { stack } from '../navigation/stack.ts';
import { fakePlatform } from '../platform/fake.ts';
import { useLoaded } from './useLoaded.ts';

fakePlatform();

/** What was asked, oldest first, to be answered in any order. */
const questions: { room: string; answer: (text: string) => void; fail: (cause: Error) => void }[] = [];
const ask = (room: string) =>
  new Promise<string>((answer, fail) => {
    questions.push({ room, answer, fail });
  });

let enter = (_room: string) => {};
let reload = () => {};

function Room() {
  const [room, setRoom] = useState('open');
  const tables = useLoaded(() => ask(room), { key: room });
  enter = setRoom;
  reload = tables.load;
  return `${tables.data ?? 'nothing'}, ${tables.isSettled ? 'settled' : 'asking'}`;
}

test('only the newest answer to what a page asks now is shown, and it outlives a failure', async () => {
  stack.push({ kind: 'dialog', content: <Room /> });
  const root = document.body.appendChild(document.createElement('div'));
  createRoot(root).render(
    <StrictMode>
      <StackHost />
    </StrictMode>,
  );
  const shows = (text: string) => vi.waitFor(() => expect(root.textContent).toBe(text));
  const asked = (...rooms: string[]) => vi.waitFor(() => expect(questions.map(({ room }) => room)).toEqual(rooms));

  await asked('open');
  await shows('nothing, asking');
  questions[0].fail(new Error('lost'));
  await shows('nothing, settled');

  KtEvent.fire(new HallLoginEvent()); // there is a line again
  await asked('open', 'open');
  reload();
  questions[2].answer('second');
  await shows('second, settled');
  questions[1].answer('first');

  reload();
  enter('closed');
  await asked('open', 'open', 'open', 'open', 'closed');
  questions[3].answer('open room');
  await new Promise((resolve) => setTimeout(resolve, 100));
  await shows('second, asking');
  questions[4].answer('closed room');
  await shows('closed room, settled');

  reload();
  questions[5].fail(new Error('lost'));
  await new Promise((resolve) => setTimeout(resolve, 100));
  await shows('closed room, settled');
});
