import { lazy, Suspense } from 'react';
import { stack } from '../../navigation/stack.ts';

const KtPictureSwiper = lazy(() => import('./KtPictureSwiper.tsx'));

/** Opens the pictures on the whole screen, beginning with that of the index. */
export const KtPictureSwiperDialog = {
  show(index: number, pictures: string[]): void {
    const content = (
      <Suspense>
        <KtPictureSwiper index={index} pictures={pictures} />
      </Suspense>
    );
    stack.push({ kind: 'dialog', content });
  },
};
