import { Avatar } from '../entities/avatar.ts';
import { MatchInfo } from '../entities/match_info.ts';
import { PlayCardArea } from '../entities/play_card_area.ts';
import { seats } from '../model/game_model.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { type Pair, topLeft, VisibleComponent, VisibleSpriteComponent } from '../stage/components.ts';
import { picture } from '../stage/pictures.ts';
import type { Ground } from '../stage/touch.ts';

const table = picture('assets/images/gameGd/table/Table_bg.png');
const logo = picture('assets/images/gameGd/table/logo.png');

/** Positions by local seat: the own one at the bottom, then right, top and left. */
type SeatPositions = readonly [own: Pair, right: Pair, top: Pair, left: Pair];

/**
 * The world of a card table. Its origin is the middle of the screen, x grows to the right and y downwards, and it is 2400
 * wide on every screen. The live table and the replay build on it.
 */
export class BaseGameWorld<Game extends BaseGame = BaseGame> extends VisibleComponent implements Ground {
  /** Layers, from the lowest to the highest. Each lists its contents anew when something in it comes or goes. */
  readonly mAvatarLayer = this.addLayer(15);
  readonly mHandCardLayer = this.addLayer(23);
  readonly mPlayCardLayer = this.addLayer(24);
  readonly mTopLayer = this.addLayer(30);
  readonly mButtonsLayer = this.addLayer(35);
  readonly mTipsLayer = this.addLayer(40);

  /** The y of the bottom row of the own hand. */
  readonly mHandCardPosY: number;
  /** While a deal runs: for a player and for a spectator. */
  readonly mAvatarPosPlaying: SeatPositions;
  readonly mAvatarPosLooking: SeatPositions;
  /** While no deal runs, and always where real cards are held. */
  readonly mAvatarPosWaiting: SeatPositions;
  readonly mPlayCardAreaPos: SeatPositions;
  readonly mPlayCardAreaPosLooking: SeatPositions;

  readonly mLogoSprite = new VisibleSpriteComponent(logo, { size: [348, 125], position: [0, -70] });
  /** The seats by server seat. */
  readonly mAvatarMap: ReadonlyMap<number, Avatar>;
  readonly mMatchInfo: MatchInfo;
  /** What each seat has played last, by local seat. */
  readonly mPlayCardAreaList: readonly PlayCardArea[];

  constructor(readonly game: Game) {
    super();
    const top = -game.height / 2;
    const bottom = game.height / 2;
    const right: Pair = [1050, -150];
    const left: Pair = [-1050, -150];
    this.mHandCardPosY = bottom - 130;
    this.mAvatarPosPlaying = [[-1050, bottom - 150], right, [-220, top + 110], left];
    this.mAvatarPosWaiting = [[0, bottom - 150], right, [0, top + 110], left];
    this.mAvatarPosLooking = [[-220, bottom - 150], right, [-220, top + 110], left];
    const [areaRight, areaTop, areaLeft]: Pair[] = [
      [880, -150],
      [-50, top + 110],
      [-880, -150],
    ];
    this.mPlayCardAreaPos = [[0, -146], areaRight, areaTop, areaLeft];
    this.mPlayCardAreaPosLooking = [[-50, bottom - 130], areaRight, areaTop, areaLeft];

    this.sortableChildren = true;
    this.addChild(new VisibleSpriteComponent(table, { size: [2400, game.height] }), this.mLogoSprite);
    this.mAvatarMap = new Map(seats.map((seat) => [seat, this.mAvatarLayer.addChild(new Avatar(game, seat))]));
    this.mPlayCardAreaList = this.mPlayCardAreaPos.map(([x, y], seat) => {
      const [fromX, fromY] = this.mAvatarPosPlaying[seat];
      const area = this.mPlayCardLayer.addChild(new PlayCardArea(game, seat, [fromX - x, fromY - y]));
      area.position.set(x, y);
      return area;
    });
    this.mMatchInfo = this.mTopLayer.addChild(new MatchInfo(game));
  }

  private addLayer(priority: number): VisibleComponent {
    const layer = new VisibleComponent({ anchor: topLeft });
    layer.zIndex = priority;
    layer.isRenderGroup = true;
    return this.addChild(layer);
  }
}
