import type { View } from '../../common/view.ts';
import type { ApiError } from '../../net/api_error.ts';
import { RealNameAuthenticationDialog } from './RealNameAuthenticationDialog.tsx';
import { VipLimitDialog } from './VipLimitDialog.tsx';

export const ErrorCodeUtil = {
  /**
   * Some refusals lead on, to a higher level of membership or to the verification of the real name. For a request's
   * `onError`: true for those, which a dialog then tells.
   *
   *     request(join, { onError: (error) => ErrorCodeUtil.handleErrorWithDialog(view, error) });
   */
  handleErrorWithDialog(view: View, { code, data }: ApiError): boolean {
    if (code === -1029) RealNameAuthenticationDialog.show(view, code);
    else if (code !== null && VipLimitDialog.isAbout(code)) VipLimitDialog.show(view, { code, errorData: data });
    else return false;
    return true;
  },
};
