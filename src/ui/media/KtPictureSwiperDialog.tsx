import { later } from '../../navigation/later.tsx';
import { stack } from '../../navigation/stack.ts';

const KtPictureSwiper = later(async () => (await import('./KtPictureSwiper.tsx')).default);

/** Opens the pictures on the whole screen, beginning with that of the index. */
export const KtPictureSwiperDialog = {
  show(index: number, pictures: string[]): void {
    stack.push({ kind: 'dialog', content: <KtPictureSwiper index={index} pictures={pictures} /> });
  },
};
