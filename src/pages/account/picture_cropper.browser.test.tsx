/*
 * Follows a picture from the album through the cropper to the upload, in a real browser.
 * `KtUpload` stands on the main page and opens the cropper on the shared `stack`; the album and
 * `HttpApi.uploadImage` are mocked. The tests look at the bytes that reach the upload, at what
 * `onChange` is told, at the messages and at how many pages are left.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtPictureUtil } from '../../common/picture_util.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import type { Services } from '../../platform/index.ts';
import { KtUpload } from '../../ui/forms/KtUpload.tsx';
import { button, openApp, opened, toast, toasted } from '../../ui/open_app.tsx';
import PictureCropper from './PictureCropper.tsx';

const onChange = vi.fn();
const pickPicture = vi.fn<Services['album']['pickPicture']>();
// `onChange` is a mock, so `value` stays empty whatever is uploaded.
openApp({
  phone: { album: { savePng: async () => true, pickPicture } },
  pages: {
    '/main': () => <KtUpload onChange={onChange} value="" placeholder="上传头像" height={80} />,
    '/picture-cropper': PictureCropper,
  },
});

const upload = vi.spyOn(HttpApi, 'uploadImage');
// Drops recorded calls and also queued one-time answers, so that one left unused by a test can't
// reach the next.
beforeEach(() => {
  vi.resetAllMocks();
});

/**
 * The size is what the tests measure against: an uncut upload has 600 by 400 pixels.
 */
const canvas = new OffscreenCanvas(600, 400);
canvas.getContext('2d')!.fillRect(0, 0, 10, 10);
const photo = new File([await canvas.convertToBlob()], 'photo.png');

/**
 * Each call queues one answer of the album and taps the field; null stands for a user who picks
 * nothing.
 */
async function pick(picked: File | null) {
  pickPicture.mockResolvedValueOnce(picked);
  await button('上传头像').click();
}
const confirm = () => button('确定').click();

test('what is left in the frame is uploaded, and shown as the server keeps it', async () => {
  upload.mockResolvedValueOnce({ file: 'assets/images/logo.png', key: null });
  await pick(photo);
  await opened('/picture-cropper');
  await vi.waitFor(() => expect(document.querySelector('.cropper-face')).toBeTruthy());
  const part = (name: string) => page.elementLocator(document.querySelector(`.cropper-${name}`)!);
  // Pulls the right edge of the frame to its middle, which halves the width from 600 to about 300
  // and leaves the height alone.
  await userEvent.dragAndDrop(part('line.line-e'), part('face'));
  await confirm();
  await vi.waitFor(() => expect(onChange).toHaveBeenCalledExactlyOnceWith('assets/images/logo.png'));
  const [[jpeg, name]] = upload.mock.calls;
  const { width, height } = await createImageBitmap(jpeg);
  // Dividing by 20 leaves room for the drag: widths from 290 to 309 all round to 15. The name
  // stays that of the picked file although the content is now a JPEG.
  expect([Math.round(width / 20), height, jpeg.type, name]).toEqual([15, 400, 'image/jpeg', 'photo.png']);
  // As the `value` property is still empty, the address shown must come from the server's answer.
  expect(document.querySelector('[data-path="/main"] img')).toHaveAttribute('src', 'assets/images/logo.png');
});

test('whoever is quicker than the frame keeps the whole picture', async () => {
  upload.mockResolvedValueOnce({ file: 'assets/images/logo.png', key: null });
  await pick(photo);
  // Waits for the stack entry alone and not for the cropper's frame, so that the tap can come
  // before the frame is there.
  await vi.waitFor(() => expect(stack.topPage?.path).toBe('/picture-cropper'));
  await confirm();
  await vi.waitFor(() => expect(upload).toHaveBeenCalledOnce());
  const { width, height } = await createImageBitmap(upload.mock.calls[0][0]);
  expect([width, height]).toEqual([600, 400]);
});

test('a photo that the phone cannot draw is said to be one, and no other picture stands for it', async () => {
  await pick(new File(['x'], 'x.heic'));
  await opened('/picture-cropper');
  await expect.element(page.getByText('这张照片打不开，请换一张')).toBeVisible();
  // The picture area must be without an image, not merely covered by the message.
  expect(document.querySelector('[data-path="/picture-cropper"] [class*=picture] img')).toBeNull();
});

test.each<[string, File, (() => void) | null, string]>([
  ['a picture that is none', new File(['x'], 'x.jpg'), null, '图片裁剪失败'],
  [
    'a picture that gets no smaller',
    photo,
    () => vi.spyOn(KtPictureUtil, 'compressWithList').mockResolvedValueOnce(null),
    '图片裁剪失败',
  ],
  ['a refusal', photo, () => upload.mockRejectedValueOnce(new ApiError(-1, '图片违规')), '图片违规'],
  ['a refusal without a word', photo, () => upload.mockRejectedValueOnce(new ApiError(-1, '')), '上传失败'],
  ['an empty answer', photo, () => upload.mockResolvedValueOnce({ file: null, key: null }), '数据有误'],
])('%s is told, and changes nothing', async (_, file, goWrong, message) => {
  // The failures are set up here and not in the table, because the reset before each test would
  // wipe what was prepared while the table was built.
  goWrong?.();
  await pick(file);
  await opened('/picture-cropper');
  await confirm();
  await toasted(message);
  // A failed crop leaves the cropper open over the main page, hence 2 entries. A failed upload is
  // told when the cropper has already closed, hence 1.
  expect(stack.entries).toHaveLength(message === '图片裁剪失败' ? 2 : 1);
  expect(onChange).not.toHaveBeenCalled();
});

test('who picks nothing or leaves the cropper uploads nothing; a file that cannot be read is told', async () => {
  await pick(null);
  // Has just the one method, which rejects, so reading fails before a cropper could open.
  await pick({ arrayBuffer: () => Promise.reject(new Error('gone')) } as unknown as File);
  // Exactly one message for two attempts also shows that picking nothing is passed over in
  // silence.
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('上传失败'));
  expect(stack.entries).toHaveLength(1);
  await pick(photo);
  await opened('/picture-cropper');
  stack.pop();
  // That something doesn't happen can't be waited for, so a late upload gets this long to show
  // itself.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(upload).not.toHaveBeenCalled();
});
