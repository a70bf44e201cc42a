import { type UIEvent, useRef, useState } from 'react';
import { useKtEvent } from '../../navigation/hooks.ts';
import type { PBLiveMatchTeamData } from '../../net/generated/messages.ts';
import type { GdGame } from '../game/gd_game.tsx';

type Team = PBLiveMatchTeamData;

/** A page of the ranking that an open list has asked for. */
export class UpdateRoomRankEvent {
  constructor(readonly rankList: Team[]) {}
}

/**
 * The ranking, page by page: a list that is scrolled to its end asks for the next one. Past the last page the server says
 * nothing, so nothing more is asked for.
 */
export function useRanking(game: GdGame, first?: Team[]) {
  const [pages, setPages] = useState(first ? [first] : []);
  const asked = useRef(pages.length);
  const isWaiting = useRef(false);
  useKtEvent(UpdateRoomRankEvent, ({ rankList }) => {
    isWaiting.current = false;
    // A list that was closed before its page came leaves it to the next one, which has asked for it, too.
    setPages((known) => (known.some((page) => isSame(page[0], rankList[0])) ? known : [...known, rankList]));
  });
  const askForNext = () => {
    isWaiting.current = true;
    asked.current++;
    game.sendGetRank(asked.current, '1');
  };
  const onScroll = ({ currentTarget: { scrollTop, clientHeight, scrollHeight } }: UIEvent) => {
    if (scrollTop + clientHeight >= scrollHeight - 1 && !isWaiting.current) askForNext();
  };
  return { pages, askForNext, onScroll };
}

const isSame = (one: Team, other: Team) => one.teamid === other.teamid && one.groups[0]?.uid === other.groups[0]?.uid;
