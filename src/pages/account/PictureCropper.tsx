import { useEffect, useRef, useState } from 'react';
import { pick } from '../../common/language.ts';
import { KtPictureUtil } from '../../common/picture_util.ts';
import { useView } from '../../navigation/hooks.ts';
import type { PictureCropperInfo } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import type { KtImageEditorState } from '../../ui/media/KtImageEditor.tsx';
import styles from './PictureCropper.module.css';

/** Cuts a part out of a picture, and closes with it. */
export default function PictureCropper({ extra: { bytes } }: { extra: PictureCropperInfo }) {
  const view = useView();
  const editor = useRef<KtImageEditorState>(null);
  const [src, setSrc] = useState<string>();
  useEffect(() => {
    const url = URL.createObjectURL(new Blob([bytes]));
    setSrc(url);
    return () => URL.revokeObjectURL(url);
  }, [bytes]);

  const confirm = async () => {
    const part = editor.current?.part();
    const jpeg = await KtPictureUtil.compressWithList(bytes, { quality: 80, part });
    if (jpeg) view.entry.close(jpeg);
    else if (view.mounted) KtToast.showToast(pick('图片裁剪失败', '圖片裁剪失敗', 'Image Cropping Failed'));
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
      {src && (
        <KtImage
          src={src}
          imageMode="editor"
          editor={editor}
          fit="scale-down"
          className={styles.picture}
          errorSlot={
            <KtText className={styles.failure} color="var(--text-dim)" maxLines={5} textAlign="center">
              {pick(
                '这张照片打不开，请换一张',
                '這張照片打不開，請換一張',
                'Unable to open this photo. Please choose another one.',
              )}
            </KtText>
          }
        />
      )}
    </KtScaffold>
  );
}
