import type { PBSeatGuandan, PBTableInfoGuandan } from '../../net/generated/messages.ts';
import type { Avatar } from '../entities/avatar.ts';
import type { TableHandlers } from '../model/table_messages.ts';

/**
 * One matter of the live table in a file of its own: the waiting room, turns, dealing, tribute…
 *
 * How to add something to the table:
 * - A matter: a class with this interface, and its place among the `parts` of `GdGameWorld`.
 * - A message: its number and fields in `proto/messages.proto`, from which `npm run proto` makes its class; its line among
 *   the `tableMessages`, which also says what becomes of it on a new line; and here an operation with the name of that line.
 *   The model has recorded the message before.
 * - A question to the server: the same in `messages.proto`, its line among the `tableRequests`, and its operation in `GdGame`.
 * - Something to see: a `Component` (components.ts, boxes.ts, layout.ts), built in its constructor with pictures that are
 *   there already (`picture`), and put into one of the world's layers. Operations act at once and never wait.
 * - A tap: `touchDown` or `touchUp` on the component. Drags, and taps beside everything, go to the world.
 * - A delay or a movement: `game.tasks`. Every snapshot and every deal drops them, so nothing late reaches a newer table.
 * - Something that moves in its own way: `game.onFrame`, each time it begins. While nothing moves, the table sleeps; what
 *   changes on it is drawn by itself.
 * - A panel: a React component, shown by name through `OverlayManager`.
 */
export interface WorldPart extends Partial<TableHandlers> {
  /** Takes off the table what it put there. Runs before every snapshot and every new deal. */
  clear?(): void;
  /** Shows its share of a snapshot, over a cleared table. */
  restore?(info: PBTableInfoGuandan): void;
  /** Shows its share of one taken seat, whose player is already there. */
  restoreSeat?(seat: PBSeatGuandan, avatar: Avatar): void;
}
