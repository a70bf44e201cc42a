import type { ApiError } from '../../net/api_error.ts';
import { RealNameAuthenticationDialog } from './RealNameAuthenticationDialog.tsx';
import { VipLimitDialog } from './VipLimitDialog.tsx';

export const ErrorCodeUtil = {
  /**
   * Some refusals lead on, to a higher level of membership or to the verification of the real name. For a request's
   * `onError`: true for those, which a dialog then tells. `wish` names what was refused.
   *
   *     request(join, { onError: ErrorCodeUtil.handleErrorWithDialog });
   */
  handleErrorWithDialog({ code, data }: ApiError, wish?: string): boolean {
    if (code === -1029) RealNameAuthenticationDialog.show(wish);
    else if (code !== null && VipLimitDialog.isAbout(code)) VipLimitDialog.show({ code, errorData: data });
    else return false;
    return true;
  },
};
