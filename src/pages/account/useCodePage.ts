import { HttpApi } from '../../api/http_api.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { InputVcodeParam } from '../../navigation/routes.ts';
import { useUserRequest } from '../../ui/feedback/request.ts';

/** Has a code sent to a number, and then opens the page on which it is typed. */
export function useCodePage() {
  const view = useView();
  const request = useUserRequest();
  return (param: InputVcodeParam) =>
    void request(async () => {
      await HttpApi.sendSmsCode(param.areaCode, param.phoneNum, param.source);
      if (view.isOnTop) void KtRouter.goInputVcodePage(param);
    });
}
