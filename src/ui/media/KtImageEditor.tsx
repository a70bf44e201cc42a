import Cropper from 'cropperjs';
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import 'cropperjs/dist/cropper.css';
import { endAllFlicks } from '../../common/flicks.ts';
import styles from './KtImageEditor.module.css';

/** So many times larger than at first a picture can be pulled. */
const maxScale = 5;

export type KtImageEditorState = {
  /** What is in the frame, in the picture's own pixels. Until it is drawn, the frame holds the whole picture. */
  part(): Pick<Cropper.Data, 'x' | 'y' | 'width' | 'height'> | undefined;
};

type Options = {
  src: string;
  alt: string;
  imageMode: 'gesture' | 'editor';
  onError: () => void;
  ref?: Ref<KtImageEditorState>;
};

/** The side of `KtImage` that fingers move: they enlarge and shift the picture, and draw a frame around a part of it. */
export default function KtImageEditor({ src, alt, imageMode, onError, ref }: Options) {
  const image = useRef<HTMLImageElement>(null);
  const cropper = useRef<Cropper>(null);
  const part = () => {
    const data = cropper.current!.getData(true);
    return data.width ? data : undefined;
  };
  useImperativeHandle(ref, () => ({ part }));
  const fail = useEffectEvent(onError);
  useEffect(() => {
    const area = image.current!.parentElement!;
    const hasFrame = imageMode === 'editor';
    let maxRatio = Number.POSITIVE_INFINITY;
    let fitting: ReturnType<typeof setTimeout>;
    const own = new Cropper(image.current!, {
      viewMode: hasFrame ? 1 : 2, // it covers the frame, or else the room that it had at first
      dragMode: 'move',
      autoCrop: hasFrame,
      autoCropArea: 1,
      cropBoxMovable: false,
      toggleDragModeOnDblclick: false,
      checkOrientation: false, // browsers turn photos by themselves
      checkCrossOrigin: false,
      minContainerWidth: 0,
      minContainerHeight: 0,
      background: false,
      center: false,
      ready() {
        const { width, naturalWidth } = own.getImageData();
        maxRatio = (maxScale * width) / naturalWidth;
      },
      zoom: (event) => event.detail.ratio > maxRatio && event.preventDefault(),
      cropstart() {
        clearTimeout(fitting);
        area.dataset.state = 'held';
      },
      cropend() {
        area.dataset.state = 'fitting';
        if (hasFrame) fitting = setTimeout(() => fitFrame(own, maxRatio), 400);
      },
    });
    cropper.current = own;
    return () => {
      clearTimeout(fitting);
      own.destroy();
    };
  }, [imageMode]);
  return (
    <span ref={endAllFlicks} className={styles.editor} data-mode={imageMode}>
      <span className={styles.area}>
        <img ref={image} key={src} src={src} alt={alt} onError={() => fail()} />
      </span>
    </span>
  );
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
