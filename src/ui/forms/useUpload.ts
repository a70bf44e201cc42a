/*
 * Sends a picture inside a user request and hands on the address from the reply. A reply without
 * one is thrown as an error, so the request fails there as it does when sending fails.
 */
import { pick } from '../../common/language.ts';
import type { UploadImageData } from '../../models/replies.ts';
import { useView } from '../../navigation/hooks.ts';
import { ApiError } from '../../net/api_error.ts';
import { useUserRequest } from '../feedback/request.ts';

export const uploadFailed = () => pick('上传失败', '上傳失敗', 'Upload Failed');

/** A `useUserRequest` that sends a picture. What follows is told where the server keeps it. */
export function useUpload() {
  const view = useView();
  const request = useUserRequest();
  return (send: () => Promise<UploadImageData>, follow: (address: string) => void): Promise<boolean> =>
    request(
      async () => {
        const { file } = await send();
        if (!file) throw new ApiError(-1, pick('数据有误', '數據有誤', 'Data Error'));
        // The view may be gone by the time the picture is sent; `follow` is then left out.
        if (view.mounted) follow(file);
      },
      { fallback: uploadFailed() },
    );
}
