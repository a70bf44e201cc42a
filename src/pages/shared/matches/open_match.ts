import { HttpApi } from '../../../api/http_api.ts';
import { isYes } from '../../../common/enums.ts';
import { logger } from '../../../common/logger.ts';
import { KtLocalStorage } from '../../../common/store.ts';
import { useView } from '../../../navigation/hooks.ts';
import { KtRouter } from '../../../navigation/router.ts';
import { KtJoinRoomDialog } from '../../../ui/dialogs/KtJoinRoomDialog.tsx';
import { useUserRequest } from '../../../ui/feedback/request.ts';

type Card = {
  id: number | null;
  join_password: string | null;
  match_level: number | null;
  creator_id: number | null;
};

/**
 * What a tap on a match's card does. Whoever neither runs nor plays a match with a password is asked for it, but not twice
 * within half an hour.
 */
export function useOpenMatch({ id, join_password, match_level, creator_id }: Card, isRunByUser: () => boolean) {
  const view = useView();
  const request = useUserRequest();
  return () =>
    void request(async () => {
      if (id === null) return;
      const isOpen =
        isRunByUser() ||
        !join_password ||
        (await KtLocalStorage.hasMatchPasswordEntered(id)) ||
        (await isMatchPlayer(id));
      if (!view.isOnTop) return;
      if (isOpen) void KtRouter.goLiveTournamentDetailsPage(id);
      else KtJoinRoomDialog.show({ matchLevel: match_level ?? 1, creatorId: creator_id ?? 0, matchId: id });
    });
}

async function isMatchPlayer(matchId: number): Promise<boolean> {
  try {
    return isYes(await HttpApi.getHasSignup(matchId));
  } catch (e) {
    logger.error('_isMatchPlayer e: ', e);
    return false;
  }
}
