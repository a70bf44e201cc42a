import type { MatchForm } from '../../api/areas/organiser.ts';
import { makeOnce } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchLevel } from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { LostAnswerError } from '../../net/api_error.ts';
import { UserInfoProvider } from '../../state/account.ts';
import type { BasicParam, CreateMatchProvider } from '../../state/create_match/draft.ts';
import { forgetDraft, formOf } from '../../state/create_match/keeping.ts';
import { type SavedMatch, settingsOf } from '../../state/create_match/prefill.ts';
import { requestOf } from '../../state/create_match/request.ts';
import { read } from '../../state/holder.ts';

/** Sends the draft's match to the others. */
export const publish = (draft: CreateMatchProvider): Promise<MatchLiveListItemData> =>
  draft.matchId && !draft.isTemplate
    ? change(draft, HttpApi.editMatch, KtWsApi.getMatchDetail)
    : make(draft, 'match', HttpApi.createMatch, HttpApi.editMatch);

/** Puts the draft by, to begin other matches with. */
export const saveTemplate = (draft: CreateMatchProvider): Promise<unknown> =>
  draft.matchId && draft.isTemplate
    ? change(draft, HttpApi.editMatchTemplate, async (id) => (await lists.template(draft)).find((one) => one.id === id))
    : make(draft, 'template', HttpApi.createMatchTemplate, HttpApi.editMatchTemplate);

/** Notes what is there before the draft is sent. Nobody waits for it. */
export async function noteLatest(draft: CreateMatchProvider): Promise<void> {
  const latest = (kind: keyof typeof lists) =>
    ownOf(draft, kind).then(
      (own) => Math.max(0, ...idsOf(own)),
      () => draft.before[kind],
    );
  const [match, template] = await Promise.all([latest('match'), latest('template')]);
  // What came of it may be among them by now.
  if (!draft.sent.length) draft.before = { match, template };
}

type Send<Form> = (match: Form) => Promise<MatchLiveListItemData>;
type Change = Send<MatchForm & { match_id: number }>;

/** Whoever goes back to the form while it is sent can send it again: one waits for the other, and finds what was made. */
let last: Promise<unknown> = Promise.resolve();

/** A new one is made once, though the answer may get lost, or the app be closed before it comes. */
function make(draft: CreateMatchProvider, kind: 'match' | 'template', create: Send<MatchForm>, edit: Change) {
  const form = formOf(draft);
  const match = requestOf(draft);
  const { title, startTime } = draft;
  const send = async () => {
    const { sent: earlier } = draft;
    const sent = [...earlier, { title, startTime }];
    draft.setSent(sent);
    try {
      const made = await makeOnce(kind, draft.before[kind], {
        make: () => create(match),
        own: async () => idsOf((await ownOf(draft, kind)).filter((one) => sent.some((each) => isLike(one, each)))),
        change: (id) => edit({ ...match, match_id: id }),
        wasTried: earlier.length > 0,
      });
      forgetDraft(form);
      return made;
    } catch (failure) {
      if (!(failure instanceof LostAnswerError) && draft.sent === sent) draft.setSent(earlier);
      throw failure;
    }
  };
  const sending = last.then(send);
  last = sending.catch(() => {});
  return sending;
}

type Listed = Pick<SavedMatch, 'id' | 'title' | 'start_time'>;

/** Which of the new ones came of this draft: others that were made since then have another name or start. */
const isLike = ({ title, start_time }: Listed, sent: CreateMatchProvider['sent'][number]) =>
  title === sent.title && (!start_time || !sent.startTime || KtTimeUtil.timeFormat(start_time) === sent.startTime);

const idsOf = (listed: Listed[]) => listed.map(({ id }) => id ?? 0);

/** The organiser's. Of a long list the latest ones. */
const lists = {
  match: ({ matchLevel, creatorId, matchType }: CreateMatchProvider) =>
    matchLevel === MatchLevel.personal
      ? KtWsApi.getTrainingList()
      : HttpApi.getMatchManagementList(creatorId ?? 0, matchLevel ?? 0, matchType ?? 0, 1, 100),
  template: ({ matchLevel, creatorId }: CreateMatchProvider) =>
    HttpApi.getMatchTemplateList(creatorId ?? 0, matchLevel ?? 0),
};

/** Those that the user made, in this format. */
async function ownOf(draft: CreateMatchProvider, kind: keyof typeof lists): Promise<Listed[]> {
  const listed: (Listed & { creator_user_id: number | null; game_type: number | null })[] = await lists[kind](draft);
  const { userId } = read(UserInfoProvider);
  return listed.filter((one) => one.creator_user_id === userId && one.game_type === draft.gameType);
}

/** What others have changed meanwhile stays as it is now, where the user has touched nothing. */
async function change(draft: CreateMatchProvider, edit: Change, load: (id: number) => Promise<SavedMatch | undefined>) {
  const form = formOf(draft);
  const { matchId, isTemplate, changes, publicSwitch, joinPassword } = draft;
  const saved = await load(matchId ?? 0);
  const now = saved && settingsOf(saved, draft as BasicParam, { isTemplate });
  // Nobody is told a password, so the two go together.
  const match = requestOf({ ...draft, ...now, publicSwitch, joinPassword, ...changes });
  const changed = await edit({ ...match, match_id: matchId ?? 0 });
  forgetDraft(form);
  return changed;
}
