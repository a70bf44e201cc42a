import { makeOnce, once } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchLevel } from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import { ValidateUtil } from '../../common/validation.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import type { MatchForm } from '../../models/match_form.ts';
import { ApiError } from '../../net/api_error.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { checklist } from '../../state/create_match/checks.ts';
import { type BasicParam, CreateMatchProvider } from '../../state/create_match/draft.ts';
import { forgetDraft, formOf, keepDraft } from '../../state/create_match/keeping.ts';
import { type SavedMatch, settingsOf } from '../../state/create_match/prefill.ts';
import { requestOf } from '../../state/create_match/request.ts';
import { read } from '../../state/holder.ts';
import { whyNotChanged } from '../shared/matches/why_not_changed.ts';

/** Sends the draft's match to the others. */
export const publish = (draft: CreateMatchProvider): Promise<Saved> =>
  draft.matchId && !draft.isTemplate
    ? change(draft, HttpApi.editMatch)
    : make(draft, 'match', HttpApi.createMatch, HttpApi.editMatch);

/** Puts the draft by, to begin other matches with. */
export const saveTemplate = (draft: CreateMatchProvider): Promise<unknown> =>
  draft.matchId && draft.isTemplate
    ? change(draft, HttpApi.editMatchTemplate)
    : make(draft, 'template', HttpApi.createMatchTemplate, HttpApi.editMatchTemplate);

type Saved = Pick<MatchLiveListItemData, 'id'>;
type Send<Form> = (match: Form) => Promise<Saved>;
type Change = Send<MatchForm & { match_id: number }>;

/** Whoever goes back to the form while it is sent can send it again: one waits for the other, and finds what was made. */
let last: Promise<unknown> = Promise.resolve();

/** A new one is made once, though the answer may get lost, or the app be closed before it comes. */
function make(draft: CreateMatchProvider, kind: keyof typeof lists, create: Send<MatchForm>, edit: Change) {
  const form = formOf(draft);
  const match = requestOf(draft);
  const { before, title, startTime } = draft;
  const sent = [...draft.sent, { title, startTime }];
  draft.sent = sent;
  const send = async () => {
    const made = await makeOnce(before, kind, {
      make() {
        keepDraft(draft); // with what was there before
        return create(match);
      },
      async latest() {
        const own = ownOf(match, await lists[kind](match));
        // Since the first try others may have been made, too: the draft may have been put aside meanwhile.
        const counting = before[kind] === null ? own : own.filter((one) => sent.some((each) => isLike(one, each)));
        return Math.max(0, ...counting.map(({ id }) => id ?? 0));
      },
      change: (id) => edit({ ...match, match_id: id }),
    });
    forgetDraft(form);
    return made;
  };
  const sending = last.then(send);
  last = sending.catch(() => {});
  return sending;
}

type Listed = Pick<SavedMatch, 'id' | 'title' | 'start_time'> & {
  creator_user_id: number | null;
  game_type: number | null;
};

/** The matches or templates that the user made, in this format. */
const ownOf = ({ game_type }: MatchForm, listed: Listed[]) =>
  listed.filter((one) => one.creator_user_id === read(UserInfoProvider).userId && one.game_type === game_type);

/** Whether this match or template may have come of what was sent. A template has no start. */
const isLike = ({ title, start_time }: Listed, sent: CreateMatchProvider['sent'][number]) =>
  title === sent.title && (!start_time || !sent.startTime || KtTimeUtil.timeFormat(start_time) === sent.startTime);

/** The matches and the templates that the organiser has. Of a long list the latest ones. */
const lists = {
  match: ({ match_level, creator_id, match_type }: MatchForm): Promise<Listed[]> =>
    match_level === MatchLevel.personal
      ? KtWsApi.getTrainingList()
      : HttpApi.getMatchManagementList(creator_id ?? 0, match_level ?? 0, match_type ?? 0, 1, 100),
  template: ({ match_level, creator_id }: MatchForm) => HttpApi.getMatchTemplateList(creator_id ?? 0, match_level ?? 0),
};

/** What is being changed, as it is now: others may have changed it since the form opened. */
async function savedOf(draft: CreateMatchProvider): Promise<SavedMatch | undefined> {
  const id = draft.matchId ?? 0;
  return draft.isTemplate
    ? (await lists.template(requestOf(draft))).find((one) => one.id === id)
    : KtWsApi.getMatchDetail(id);
}

/** Brings a draft up to date. Answers it as it was, up to date, also when another form is open by then. */
export async function renew(draft: CreateMatchProvider): Promise<CreateMatchProvider> {
  const own = new CreateMatchProvider();
  own.restore(JSON.stringify(draft));
  const saved = await savedOf(own);
  const problem = own.isTemplate ? '' : await whyNotChanged(own.matchId ?? 0);
  if (problem) throw new ApiError(null, problem);
  if (!saved) return own;
  const settings = settingsOf(saved, own as BasicParam, own);
  own.renew(settings);
  if (formOf(draft) === formOf(own)) draft.renew(settings);
  return own;
}

/** What the user hasn't touched is sent as it is now. Both together may leave something open, as a password. */
async function change(draft: CreateMatchProvider, edit: Change) {
  const current = await renew(draft);
  const problem = ValidateUtil.check(checklist(current));
  if (problem) throw new ApiError(null, problem);
  const match = { ...requestOf(current), match_id: current.matchId ?? 0 };
  /** What is there, if it holds all that the user has changed. */
  const find = async () => {
    const saved = await savedOf(current);
    if (saved) current.renew(settingsOf(saved, current as BasicParam, current));
    return saved && !current.isChanged ? saved : undefined;
  };
  const changed = await once<Saved>(JSON.stringify(match), () => edit(match), find);
  forgetDraft(formOf(current));
  return changed;
}
