import { any, int, list, type Model, record, text } from './fields.ts';
import { aids, basics, choices, standing, terms, wholeMatch } from './match_fields.ts';

/** A match as those who run its venue or zone see it in their list. */
export type MatchManagementListItemData = Model<typeof MatchManagementListItemData>;
export const MatchManagementListItemData = record({ ...basics, ...standing, ...terms, ...aids, join_password: text });

/** A match that was put by, to begin others with. It has no password. */
export type MatchTemplateListItemData = Model<typeof MatchTemplateListItemData>;
export const MatchTemplateListItemData = record({
  ...wholeMatch,
  ...choices,
  template_status: int,
  repeat_type: int,
  repeat_week: list(any),
  repeat_date: list(any),
  repeat_time: list(any),
});
