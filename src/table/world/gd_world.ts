/*
 * Gives the world an initially empty list of parts, each free to implement only some table
 * handlers.
 */
import type { GdGame } from '../game/gd_game.ts';
import type { TableHandlers } from '../game/table_messages.ts';
import { BaseGameWorld } from './base_world.ts';

export type WorldPart = Partial<TableHandlers>;

export class GdGameWorld extends BaseGameWorld<GdGame> {
  readonly parts: WorldPart[] = [];
}
