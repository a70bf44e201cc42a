import { KtEvent } from '../../common/events.ts';
import type { PBMatchLiveServer2Client, PBRespGetRank } from '../../net/generated/messages.ts';
import { BoardInfoOverlay } from '../panels/BoardInfoOverlay.tsx';
import { MatchRankOverlay } from '../panels/MatchRankOverlay.tsx';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { UpdateRoomRankEvent } from '../panels/ranking.ts';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

/** How the whole match stands, for players who ask. */
export class Standings implements WorldPart {
  constructor(private readonly world: GdGameWorld) {}

  onMatchLiveServer2ClientMsg(data: PBMatchLiveServer2Client): void {
    const { game, isUiHidden } = this.world;
    if (isUiHidden) return; // a result has come meanwhile
    OverlayManager.showOverlay(game.view, 'boardInfoOverlay', <BoardInfoOverlay game={game} data={data} />);
  }

  /** A first page opens the panel, the others belong to the list that is open. */
  onGetRankMsg({ teams, context }: PBRespGetRank): void {
    const { game } = this.world;
    if (context === '2')
      OverlayManager.showOverlay(game.view, 'matchRankOverlay', <MatchRankOverlay game={game} teams={teams} />);
    else if (teams.length) KtEvent.fire(new UpdateRoomRankEvent(teams));
  }
}
