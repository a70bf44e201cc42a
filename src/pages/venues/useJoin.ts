/*
 * Gives back a function that applies for membership. Success means only that the application now
 * waits for approval, and a failure goes to the error dialog in place of the toast.
 */
import { HttpApi } from '../../api/http_api.ts';
import { ErrorCodeUtil } from '../../ui/dialogs/error_codes.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';

/** Asks to be let into the venue. */
export function useJoin(communityId: number): () => void {
  const request = useUserRequest();
  return () =>
    void request(
      async () => {
        await HttpApi.joinCommunity(communityId);
        KtToast.showToast('您已提交申请，请等待审批！');
      },
      { onError: ErrorCodeUtil.handleErrorWithDialog },
    );
}
