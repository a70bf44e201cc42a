import { KtSharedPreferences } from '../../common/preferences.ts';
import { UserInfoProvider } from '../account.ts';
import { read } from '../holder.ts';
import { CreateMatchProvider, type MatchDraft } from './draft.ts';

// What somebody fills in stays on the phone, for that user alone, until it is published, put by or thrown away. Each form
// has a draft of its own, and the form that is open is noted apart.

type Form = Pick<MatchDraft, 'matchLevel' | 'creatorId' | 'matchType' | 'gameType' | 'matchId'> & {
  isTemplate: boolean;
};

/** The name of a form: people who open the same one again find their draft there. */
export const formOf = ({ matchLevel, creatorId, matchType, gameType, matchId, isTemplate }: Form): string =>
  [matchLevel, creatorId, matchType, gameType, isTemplate ? 'template' : 'match', matchId ?? 'new'].join('_');

const keyOf = (form: string) => `match_draft_${read(UserInfoProvider).userId}_${form}`;
const openForm = () => keyOf('open');

/** For an open form, after each change. Should the app or the login end now, it comes back by itself. */
export function keepDraft(draft: CreateMatchProvider): void {
  const form = formOf(draft);
  if (!draft.isChanged) {
    forgetDraft(form);
    return;
  }
  void KtSharedPreferences.setString(keyOf(form), draft.write());
  void KtSharedPreferences.setString(openForm(), form);
}

/** The user leaves the form, and what is in it waits there. */
export const putDraftAside = () => KtSharedPreferences.remove(openForm());

export function forgetDraft(form: string): void {
  void putDraftAside();
  void KtSharedPreferences.remove(keyOf(form));
}

export async function keptDraft(form: string): Promise<CreateMatchProvider | undefined> {
  const stored = await KtSharedPreferences.getString(keyOf(form));
  if (!stored) return undefined;
  const draft = new CreateMatchProvider();
  draft.restore(stored);
  return draft;
}

/** Changes what waits there of a form, if anything does. */
export async function changeKept(form: string, change: (draft: CreateMatchProvider) => void): Promise<void> {
  const draft = await keptDraft(form);
  if (!draft) return;
  change(draft);
  void KtSharedPreferences.setString(keyOf(form), draft.write());
}

/** Fills the draft as it was when the app or the login ended in the middle of a form. False if that didn't happen. */
export async function restoreDraft(): Promise<boolean> {
  const form = await KtSharedPreferences.getString(openForm());
  const stored = form && (await KtSharedPreferences.getString(keyOf(form)));
  if (!stored) return false;
  await putDraftAside(); // a form that breaks isn't opened at each start
  read(CreateMatchProvider).restore(stored);
  return true;
}
