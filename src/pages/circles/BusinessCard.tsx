/*
 * Draws a card for a venue or a zone with a QR code on it, and saves that card to the phone's
 * album as a picture. The outer component puts the scaffold and the access check around the inner
 * one and hands it the same options. The inner one keeps a ref to the card's element, and saving
 * captures just that element, so the save button beside it stays out of the picture.
 */
import { useRef } from 'react';
import { KtPictureUtil } from '../../common/picture_util.ts';
import { pixelRatio } from '../../common/screen_adapter.ts';
import type { CommunityDetailsProvider, UnionDetailsProvider } from '../../state/circles.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { KtQRCode } from '../../ui/media/KtQRCode.tsx';
import { Access } from './Access.tsx';
import styles from './BusinessCard.module.css';

type Options = {
  circle: CommunityDetailsProvider | UnionDetailsProvider;
  kind: '赛馆' | '赛区';
  /** What its code says. */
  link: string;
};

/** The card of a venue or a zone, with a code that leads there. It can be kept as a picture. */
export const BusinessCard = (options: Options) => (
  <KtScaffold appBar={<KtAppBar title={`${options.kind}二维码名片`} />}>
    <Access circle={options.circle}>
      <Card {...options} />
    </Access>
  </KtScaffold>
);

function Card({ circle: { id, title, image, background }, kind, link }: Options) {
  const card = useRef<HTMLDivElement>(null);
  // Decides both the style of the card and whether its picture is drawn as an avatar.
  const isVenue = kind === '赛馆';

  // Capturing and storing can fail separately, and each has its own message. Without a picture
  // there is nothing to store, so the first failure ends here.
  const save = async () => {
    // The `!` holds because the button that starts this is drawn together with the card, so the
    // ref is set before a tap can come.
    const png = await KtPictureUtil.captureToImage(card.current!, pixelRatio());
    if (!png) {
      KtToast.showToast('无法获取图片，请稍后再试');
      return;
    }
    // The answer is a plain yes or no, and the user is told either way.
    const isSaved = await KtPictureUtil.savePictureFromUint8List(png);
    KtToast.showToast(
      isSaved ? '图片已成功保存到相册' : '图片保存失败，可能是没有存储权限或空间不足，请检查设置后重试',
    );
  };
  return (
    <div className={styles.page}>
      <div className={styles.frame}>
        <div ref={card} className={`${styles.card} ${isVenue ? styles.venue : styles.zone}`}>
          <div className={styles.backdrop}>
            {background && <KtImage src={background} width={320} height={200} showLoading={false} />}
          </div>
          <div className={styles.picture}>
            <KtImage src={image} avatarMode={isVenue} width={78} height={78} borderRadius={17} />
          </div>
          <KtText fontSize={18} fontWeight={700} maxLines={2} textAlign="center">
            {title}
          </KtText>
          <KtText color="var(--text-soft)" fontSize="text">
            {kind}ID: {id}
          </KtText>
          <div className={styles.code}>
            <KtQRCode text={link} size={196} padding={12} borderRadius={10} />
          </div>
          <KtText color="var(--text-dim)" fontSize="small" maxLines={2} textAlign="center">
            扫上面的二维码图案，加入该{kind}！
          </KtText>
          <i className={styles.edge} />
        </div>
        <div className={styles.save}>
          <KtButton text="保存图片" width={180} height={40} onTap={save} />
        </div>
      </div>
    </div>
  );
}
