import Cropper from 'cropperjs';
import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import 'cropperjs/dist/cropper.css';
import { endAllFlicks } from '../../common/flicks.ts';
import { pick } from '../../common/language.ts';
import { KtPictureUtil } from '../../common/picture_util.ts';
import { useView } from '../../navigation/hooks.ts';
import type { PictureCropperInfo } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import styles from './PictureCropper.module.css';

/** So many times larger than at first a picture can be pulled. */
const maxScale = 5;

/** Cuts a part out of a picture, and closes with it. */
export default function PictureCropper({ extra: { bytes } }: { extra: PictureCropperInfo }) {
  const view = useView();
  const picture = useRef<HTMLImageElement>(null);
  const cropper = useRef<Cropper>(null);

  const fail = () => {
    if (view.mounted) KtToast.showToast(pick('图片裁剪失败', '圖片裁剪失敗', 'Image Cropping Failed'));
  };
  const onError = useEffectEvent(fail);

  useEffect(() => {
    const image = picture.current!;
    const url = URL.createObjectURL(new Blob([bytes]));
    image.onerror = () => onError();
    image.src = url;
    const stop = startCropper(image, cropper);
    return () => {
      stop();
      URL.revokeObjectURL(url);
    };
  }, [bytes]);

  const confirm = async () => {
    const part = cropper.current?.getData(true);
    const jpeg = await KtPictureUtil.compressWithList(bytes, { quality: 80, part });
    if (jpeg) view.entry.close(jpeg);
    else fail();
  };
  return (
    <KtScaffold
      appBar={
        <KtAppBar
          title={pick('裁剪', '裁剪', 'Crop')}
          rightText={pick('确定', '確定', 'Confirm')}
          onTapByRight={confirm}
        />
      }
    >
      <div ref={endAllFlicks} className={styles.editor}>
        <div className={styles.area}>
          <img ref={picture} alt="" />
        </div>
      </div>
    </KtScaffold>
  );
}

/** The frame begins around the whole picture and is drawn by its corners and edges; the picture moves below it. */
function startCropper(image: HTMLImageElement, ref: RefObject<Cropper | null>): () => void {
  const area = image.parentElement!;
  let maxRatio = Number.POSITIVE_INFINITY;
  let fitting: ReturnType<typeof setTimeout>;
  const cropper = new Cropper(image, {
    viewMode: 1,
    dragMode: 'move',
    autoCropArea: 1,
    cropBoxMovable: false,
    toggleDragModeOnDblclick: false,
    checkOrientation: false, // browsers turn photos by themselves
    background: false,
    center: false,
    ready() {
      const { width, naturalWidth } = cropper.getImageData();
      maxRatio = (maxScale * width) / naturalWidth;
    },
    zoom: (event) => event.detail.ratio > maxRatio && event.preventDefault(),
    cropstart() {
      clearTimeout(fitting);
      area.dataset.state = 'held';
    },
    cropend() {
      area.dataset.state = 'fitting';
      fitting = setTimeout(() => fitFrame(cropper, maxRatio), 400);
    },
  });
  ref.current = cropper;
  return () => {
    clearTimeout(fitting);
    cropper.destroy();
  };
}

/** Enlarges frame and picture together until the frame has all the room that there is. */
function fitFrame(cropper: Cropper, maxRatio: number): void {
  const room = cropper.getContainerData();
  const frame = cropper.getCropBoxData();
  const picture = cropper.getCanvasData();
  const most = (maxRatio * picture.naturalWidth) / picture.width;
  const scale = Math.min(room.width / frame.width, room.height / frame.height, most);
  const [width, height] = [frame.width * scale, frame.height * scale];
  const [left, top] = [(room.width - width) / 2, (room.height - height) / 2];
  const enlarged = {
    left: left + (picture.left - frame.left) * scale,
    top: top + (picture.top - frame.top) * scale,
    width: picture.width * scale,
  };
  // Neither may leave the other, so the picture gets to its place only once the frame has its own.
  cropper.setCanvasData(enlarged).setCropBoxData({ left, top, width, height }).setCanvasData(enlarged);
}
