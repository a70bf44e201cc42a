import { holds, makeOnce, once } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchLevel } from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import { ValidateUtil } from '../../common/validation.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import type { MatchForm } from '../../models/match_form.ts';
import { ApiError, LostAnswerError } from '../../net/api_error.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { checklist } from '../../state/create_match/checks.ts';
import {
  type BasicParam,
  type CreateMatchProvider,
  type MatchSettings,
  noMatch,
} from '../../state/create_match/draft.ts';
import { changeKept, forgetDraft, formOf, keepDraft } from '../../state/create_match/keeping.ts';
import { type SavedMatch, settingsOf } from '../../state/create_match/prefill.ts';
import { keptIn, requestOf } from '../../state/create_match/request.ts';
import { moments } from '../../state/create_match/rules.ts';
import { read } from '../../state/holder.ts';
import { forgetTry } from '../../state/trial.ts';
import { whyNotChanged } from '../shared/matches/why_not_changed.ts';

/** Sends the draft's match to the others. */
export const publish = (draft: CreateMatchProvider): Promise<Saved> =>
  draft.matchId && !draft.isTemplate ? change(draft, 'match') : make(draft, 'match');

/** Puts the draft by, to begin other matches with. */
export const saveTemplate = (draft: CreateMatchProvider): Promise<Saved> =>
  draft.matchId && draft.isTemplate ? change(draft, 'template') : make(draft, 'template');

type Saved = Pick<MatchLiveListItemData, 'id'>;
type Listed = Pick<SavedMatch, 'id' | 'title' | 'start_time'> & {
  creator_user_id: number | null;
  game_type: number | null;
};

const kinds = {
  match: {
    create: (match: MatchForm): Promise<Saved> => HttpApi.createMatch(match),
    edit: (match: MatchForm, match_id: number): Promise<Saved> => HttpApi.editMatch({ ...match, match_id }),
    /** Those that the organiser has. Of a long list the latest ones. */
    list: ({ match_level, creator_id, match_type }: MatchForm): Promise<Listed[]> =>
      match_level === MatchLevel.personal
        ? KtWsApi.getTrainingList()
        : HttpApi.getMatchManagementList(creator_id ?? 0, match_level ?? 0, match_type ?? 0, 1, 100),
  },
  template: {
    create: (match: MatchForm): Promise<Saved> => HttpApi.createMatchTemplate(match),
    edit: (match: MatchForm, match_id: number): Promise<Saved> => HttpApi.editMatchTemplate({ ...match, match_id }),
    list: ({ match_level, creator_id }: MatchForm) => HttpApi.getMatchTemplateList(creator_id ?? 0, match_level ?? 0),
  },
};

/** A new one is made once, though the answer may get lost, or the app be closed before it comes. */
async function make(draft: CreateMatchProvider, kind: keyof typeof kinds): Promise<Saved> {
  const { create, edit, list } = kinds[kind];
  const own = draft.copy();
  const match = requestOf(own);
  // A template has no hour, nor has a match that begins as soon as all are there.
  const isUnique = kind === 'match' && Boolean(match.start_time);
  const nameOf = (title: string | null, start: number | null) => (isUnique ? `${title} ${start}` : `${title}`);
  const start = own.startTime ? KtTimeUtil.stringToTimestamp(own.startTime) : null;
  const name = nameOf(own.title, start);
  const making = makeOnce(own.trials[kind], name, {
    isUnique,
    make: async () => (await create(match)).id,
    own: async () =>
      (await list(match))
        .filter((one) => one.creator_user_id === read(UserInfoProvider).userId && one.game_type === match.game_type)
        .map(({ id, title, start_time }) => ({ id: id ?? 0, name: nameOf(title, start_time) })),
    async change(id) {
      const problem = kind === 'match' ? await whyNotChanged(id) : '';
      if (!problem) return edit(match, id);
      const saved = settingsOf(await KtWsApi.getMatchDetail(id), own as BasicParam);
      if (!isSaved(saved, own, kind)) throw new ApiError(null, problem);
    },
  });
  keepDraft(draft); // with what is sent
  const id = await making.catch(async (failure) => {
    if (!(failure instanceof LostAnswerError)) await forgetRefused(own, draft, kind, name);
    throw failure;
  });
  forgetSent(own, draft);
  return { id };
}

/** Whoever has left the form meanwhile, or opened it anew, doesn't look for what was refused either. */
async function forgetRefused(
  sent: CreateMatchProvider,
  draft: CreateMatchProvider,
  kind: keyof typeof kinds,
  name: string,
): Promise<void> {
  const form = formOf(sent);
  const forget = ({ trials }: CreateMatchProvider) => forgetTry(trials[kind], name);
  if (draft.trials !== sent.trials && formOf(draft) === form) forget(draft);
  await changeKept(form, forget);
  draft.notify(); // an open form keeps itself, or nothing if it is as it began
}

/** Whoever has opened the same form anew meanwhile keeps what is there by now. */
function forgetSent(sent: CreateMatchProvider, draft: CreateMatchProvider): void {
  const form = formOf(sent);
  if (draft.trials === sent.trials || formOf(draft) !== form) forgetDraft(form);
}

/**
 * Whether what is saved is what the draft would send. A setting that it leaves open the server has chosen itself; it tells
 * neither a password nor the hours of a template.
 */
function isSaved(saved: Partial<MatchSettings>, draft: CreateMatchProvider, kind: keyof typeof kinds): boolean {
  const open = keptIn(draft).flatMap(([name]) => (draft[name] === null ? name : []));
  const unknown = ['joinPassword', ...open, ...(kind === 'template' ? moments : [])] as const;
  const untold = Object.fromEntries(unknown.map((name) => [name, draft[name]]));
  return holds(requestOf({ ...draft, ...noMatch, ...saved, ...untold }), requestOf(draft));
}

/** What is being changed, as it is now: others may have changed it since the form opened, or deleted it. */
async function savedOf(draft: CreateMatchProvider): Promise<Partial<MatchSettings> | undefined> {
  const saved: SavedMatch | undefined = draft.isTemplate
    ? (await kinds.template.list(requestOf(draft))).find(({ id }) => id === draft.matchId)
    : await KtWsApi.getMatchDetail(draft.matchId ?? 0);
  return saved && settingsOf(saved, draft as BasicParam, draft);
}

/** Brings a draft up to date. Answers it as it was, up to date, also when another form is open by then. */
export async function renew(draft: CreateMatchProvider): Promise<CreateMatchProvider> {
  const own = draft.copy();
  const problem = own.isTemplate ? '' : await whyNotChanged(own.matchId ?? 0);
  if (problem) throw new ApiError(null, problem);
  const saved = await savedOf(own);
  const isOpen = formOf(draft) === formOf(own);
  // What was meant for a template that is no more becomes a new one.
  if (!saved) forgetDraft(formOf(own));
  for (const one of isOpen ? [own, draft] : [own]) one.renew(saved ?? { ...own.start, matchId: null });
  return own;
}

/** What the user hasn't touched is sent as it is now. Both together may leave something open, as a password. */
async function change(draft: CreateMatchProvider, kind: keyof typeof kinds): Promise<Saved> {
  const current = await renew(draft);
  const problem = ValidateUtil.check(checklist(current));
  if (problem) throw new ApiError(null, problem);
  const { matchId } = current;
  if (!matchId) return make(current, kind);
  const match = requestOf(current);
  const canBeSeen = !current.joinPassword || !isSaved(current.start, current, kind);
  const find = async () => {
    const saved = await savedOf(current);
    if (saved) current.renew(saved);
    return saved && canBeSeen && isSaved(saved, current, kind) ? { id: matchId } : undefined;
  };
  const changed = await once<Saved>(JSON.stringify({ match, matchId }), () => kinds[kind].edit(match, matchId), find);
  forgetSent(current, draft);
  return changed;
}
