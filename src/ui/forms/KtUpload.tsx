import type { ReactNode } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { logger } from '../../common/logger.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { platform } from '../../platform/index.ts';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtImage } from '../display/KtImage.tsx';
import { KtToast } from '../feedback/KtToast.tsx';
import { useOwnValue } from '../useOwnValue.ts';
import styles from './KtUpload.module.css';
import { uploadFailed, useUpload } from './useUpload.ts';

export type KtUploadOptions = {
  /** Told the address of each picture that was uploaded. */
  onChange: (url: string) => void;
  /** The picture that is there before one is uploaded. A newer one replaces what the box shows. */
  value: string | null;
  /** Lies in the box, below the picture. */
  placeholder: ReactNode;
  height: number;
  width?: number;
  /** Without it there is no frame. */
  borderColor?: string;
  borderWidth?: number;
  borderRadius?: number;
  /** Lies on top of a picture. */
  aboveBgSlot?: ReactNode;
};

/** A box for a picture: a tap picks one from the phone's album, cuts it and uploads it. */
export function KtUpload({
  onChange,
  value,
  placeholder,
  height,
  width = 112,
  borderColor,
  borderWidth = 0.5,
  borderRadius = 10,
  aboveBgSlot,
}: KtUploadOptions) {
  const view = useView();
  const upload = useUpload();
  const [url, setUrl] = useOwnValue(value);

  const change = async () => {
    try {
      const file = await platform.album.pickPicture();
      const bytes = file && new Uint8Array(await file.arrayBuffer());
      const cut = bytes && view.isOnTop && (await KtRouter.goPictureCropperPage({ bytes }));
      if (!cut) return;
      const send = () => HttpApi.uploadImage(new Blob([cut], { type: 'image/jpeg' }), file.name);
      await upload(send, (address) => {
        setUrl(address);
        onChange(address);
      });
    } catch (error) {
      logger.error('Upload e: ', error);
      if (view.mounted) KtToast.showToast(uploadFailed());
    }
  };
  const border = borderColor && `${borderWidth}px solid ${borderColor}`;
  return (
    <KtGestureDetector className={styles.box} style={{ width, height, border, borderRadius }} onTap={change}>
      {placeholder}
      {url && <KtImage src={url} width={width} height={height} />}
      {url && aboveBgSlot}
    </KtGestureDetector>
  );
}
