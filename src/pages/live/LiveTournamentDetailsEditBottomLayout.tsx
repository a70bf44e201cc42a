/*
 * Offers to delete or change a match to those who manage it. Both actions fetch the details anew
 * when tapped instead of relying on what the page loaded earlier. Deleting goes through a dialog
 * first, while changing has to pass two checks before the form opens with the fetched match filled
 * in.
 */
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { isOffered } from '../../state/create_match/defaults.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { KtFootButton, KtFootButtons } from '../../ui/display/KtButton.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { DeleteMatchDialog } from '../shared/matches/DeleteMatchDialog.tsx';
import { whyNotChanged } from '../shared/matches/why_not_changed.ts';

/** What those who manage a match do with it. It can be changed until somebody has signed up. */
export function LiveTournamentDetailsEditBottomLayout({ match }: { match: MatchDetailsProvider }) {
  const { matchId, title } = match;
  const view = useView();
  const request = useUserRequest();

  const remove = () =>
    DeleteMatchDialog.show(title, async (dialog) => {
      // The request to delete needs the creator and the level besides the id, and they are taken
      // from this fresh answer.
      const { id, match_level, creator_id } = await KtWsApi.getMatchDetail(matchId);
      await HttpApi.deleteMatch(creator_id ?? 0, id ?? 0, match_level ?? 0);
      // If the dialog has gone in the meantime, the match is deleted all the same, but the user is
      // not taken away from where they are now.
      if (dialog.mounted) KtRouter.backToMatchManagePage();
    });
  const edit = () =>
    request(
      async () => {
        // Hides the provider of the same name: from here on match means the fetched details, which
        // the form receives as well.
        const match = await KtWsApi.getMatchDetail(matchId);
        // A concrete reason is shown in its own words. The general refusal follows only when there
        // is none and the type of game is no longer offered.
        const problem = await whyNotChanged(matchId);
        if (problem) return KtToast.showToast(problem);
        if (!isOffered(match.game_type)) return sayNo();
        const { creator_id, game_type, match_level, match_type } = match;
        // The const assertion makes this a tuple of four, which is what allows it to be spread
        // into separate parameters.
        const basics = [creator_id ?? 0, game_type ?? 0, match_level ?? 0, match_type ?? 0] as const;
        await KtRouter.goCreateMatchFirstPage(view, ...basics, { edit: match });
      },
      {
        // Any request above that fails ends in the same message as a type of game that is not
        // offered.
        onError() {
          sayNo();
          return true;
        },
      },
    );
  return (
    <KtFootButtons>
      <KtFootButton text="删除赛事" onTap={remove} />
      <KtFootButton text="修改赛事" onTap={edit} />
    </KtFootButtons>
  );
}

const sayNo = () => KtToast.showToast('当前无法修改赛事，请稍后重试');
