/*
 * Shows a dialog with a grid of background pictures and hands the chosen one to the caller. `show`
 * opens it with the pictures the caller already has; Content fetches the list only when there are
 * none. A tap just marks a picture, and nothing reaches the caller before the confirm button.
 */
import { useState } from 'react';
import { HttpApi } from '../../../api/http_api.ts';
import type { BackGroundData } from '../../../models/content.ts';
import { useView } from '../../../navigation/hooks.ts';
import { KtRouter } from '../../../navigation/router.ts';
import { KtCustomDialog } from '../../../ui/dialogs/KtCustomDialog.tsx';
import { KtButton } from '../../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtNoItemsFoundIndicator } from '../../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtToast } from '../../../ui/feedback/KtToast.tsx';
import { useLoaded } from '../../../ui/useLoaded.ts';
import styles from './SelectBackGroundImageDialog.module.css';

type Options = { known: BackGroundData[]; onSelect: (picture: BackGroundData) => void };

/** Offers the pictures that a venue or a zone can stand before. Those that aren't known yet are asked for. */
export const SelectBackGroundImageDialog = {
  show(known: BackGroundData[], onSelect: (picture: BackGroundData) => void): void {
    KtCustomDialog.show({
      title: '选择赛馆背景图',
      content: <Content {...{ known, onSelect }} />,
    });
  },
};

function Content({ known, onSelect }: Options) {
  const view = useView();
  // Until loading is done `data` is undefined and `known` stands in, so pictures passed in show
  // from the first render. They are also what the loader returns, without a call to the API. With
  // an empty `known`, the empty indicator shows meanwhile.
  const { data: pictures = known } = useLoaded(
    async () => (known.length ? known : HttpApi.getCommunityBackgroundList()),
    { overlay: true, toast: true },
  );
  // Holds the object itself, and the grid compares by identity. Starts out undefined, so
  // confirming straight away only brings the toast and leaves the dialog open.
  const [selected, select] = useState<BackGroundData>();
  const confirm = () => {
    if (!selected) {
      KtToast.showToast('请选择背景图');
      return;
    }
    // Runs before the dialog is popped, so the caller has the picture by the time it goes.
    onSelect(selected);
    KtRouter.pop(view);
  };
  return (
    <div className={styles.content}>
      {pictures.length ? (
        <div className={styles.pictures}>
          {pictures.map((picture, i) => (
            <KtGestureDetector
              key={picture.id}
              className={styles.picture}
              label={picture.title || `${i + 1}`}
              aria-pressed={picture === selected}
              onTap={() => select(picture)}
            >
              <KtImage src={picture.image} width={153} height={99} />
            </KtGestureDetector>
          ))}
        </div>
      ) : (
        <div className={styles.empty}>
          <KtNoItemsFoundIndicator />
        </div>
      )}
      <KtButton text="确认" width={160} height={36.67} margin="0 auto" onTap={confirm} />
    </div>
  );
}
