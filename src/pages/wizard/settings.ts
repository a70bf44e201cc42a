import { CreateMatchProvider, type MatchDraft, type MatchSettings } from '../../state/create_match/draft.ts';
import { hasSetting } from '../../state/create_match/request.ts';
import { read } from '../../state/holder.ts';
import { useHolderValue } from '../../state/useHolder.ts';

/** One setting of the draft. A component that shows it isn't drawn again while other settings change. */
export const useSetting = <Name extends keyof MatchDraft>(name: Name): MatchDraft[Name] =>
  useHolderValue(read(CreateMatchProvider), (draft) => draft[name]);

/** Whether a match of this format has the setting. The rows of single settings ask by themselves. */
export const useHas = (name: keyof MatchSettings): boolean =>
  useHolderValue(read(CreateMatchProvider), (draft) => hasSetting(draft, name));

/** Writes what was picked or typed into the draft. */
export const change = (values: Partial<MatchSettings>): void => read(CreateMatchProvider).change(values);

/** The settings that hold one kind of value. */
export type NameOf<Value> = {
  [Name in keyof MatchSettings]-?: MatchSettings[Name] extends Value | null ? Name : never;
}[keyof MatchSettings];
