import { lazy, Suspense } from 'react';
import type { View } from '../../common/view.ts';
import { stack } from '../../navigation/stack.ts';

const KtPictureSwiper = lazy(() => import('./KtPictureSwiper.tsx'));

/** Opens the pictures on the whole screen, beginning with that of the index. */
export const KtPictureSwiperDialog = {
  show(_view: View, index: number, pictures: string[]): void {
    const content = (
      <Suspense>
        <KtPictureSwiper index={index} pictures={pictures} />
      </Suspense>
    );
    stack.push({ kind: 'dialog', content });
  },
};
