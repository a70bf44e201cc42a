/*
 * Checks in a browser how pages opened through `useVenue` share data and requests. Dialogs that
 * print a venue's details are pushed on the stack, and the API is mocked to number its answers.
 */
import { expect, test, vi } from 'vitest';
import { HttpApi } from '../../../api/http_api.ts';
import { CommunityDetailEvent, KtEvent } from '../../../common/events.ts';
import type { CommunityDetailData } from '../../../models/venues.ts';
import { stack } from '../../../navigation/stack.ts';
import { CommunityDetailsProvider } from '../../../state/circles.ts';
import { read } from '../../../state/holder.ts';
import { openApp } from '../../../ui/open_app.tsx';
import { useVenue } from './circles.ts';

openApp();

function Venue({ id }: { id: number }) {
  const { title, memberCount } = useVenue(id);
  return <p>{`${id} ${title} ${memberCount}`}</p>;
}

test('pages of two venues above each other keep apart, and those of one share its requests', async () => {
  // Counts requests for both venues together, so the figure on a page tells which request filled
  // it.
  let members = 0;
  vi.spyOn(HttpApi, 'getCommunityReviewCount').mockResolvedValue();
  const ask = vi.spyOn(HttpApi, 'getCommunityDetail').mockImplementation(async (id) => {
    const venue = { title: id === 1 ? '鼓楼' : '玄武', member_count: ++members } as CommunityDetailData;
    read(CommunityDetailsProvider, id).initData(venue);
    return venue;
  });
  const open = (id: number) => stack.push({ kind: 'dialog', content: <Venue id={id} /> });
  open(1);
  const shows = (...texts: string[]) =>
    vi.waitFor(() => expect([...document.querySelectorAll('p')].map((p) => p.textContent)).toEqual(texts));

  await shows('1 鼓楼 1');
  // The second page of venue 1 still shows 1, and venue 2 gets 2: no request was spent in between.
  open(1); // its management, say: there is nothing to load
  open(2);
  await shows('1 鼓楼 1', '1 鼓楼 1', '2 玄武 2');

  // Three pages are open but only two venues, so the event costs two requests, 3 and 4.
  KtEvent.fire(new CommunityDetailEvent());
  await shows('1 鼓楼 3', '1 鼓楼 3', '2 玄武 4');
  expect(ask).toHaveBeenCalledTimes(4);

  // Once the last page about a venue has gone, nobody hears what happens to it.
  while (stack.pop());
  // Waits until no page is left, so that reopening venue 1 starts afresh with request 5.
  await shows();
  open(1);
  await shows('1 鼓楼 5');
});
