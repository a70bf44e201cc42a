/*
 * Shows a venue's or zone's card with a QR code and turns it into a picture to share or save. One
 * ref marks the part of the page that becomes the picture, and both actions from usePicture work
 * on it. Access lets only managers see the card and the button below it.
 */
import { useRef } from 'react';
import { KtAppBar } from '../../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../../ui/display/KtScaffold.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import { KtQRCode } from '../../../ui/media/KtQRCode.tsx';
import { ShareIconWidget } from '../../../ui/share/ShareIconWidget.tsx';
import { usePicture } from '../../../ui/share/usePicture.ts';
import { Access } from './Access.tsx';
import styles from './BusinessCard.module.css';
import { type Circle, CircleCard } from './CircleCard.tsx';

type Options = Circle & {
  /** What its code says. */
  link: string;
};

/** The card of a venue or a zone, with a code that leads there. It can be sent and kept as a picture. */
export function BusinessCard({ circle, kind, link }: Options) {
  // The ref's element wraps the card alone, so the frame and the save button stay out of the
  // picture.
  const card = useRef<HTMLDivElement>(null);
  const { share, save } = usePicture(card);
  // The share icon hangs on isManager, as Access does by default. So it goes together with the
  // card, and no tap on it meets an empty ref.
  return (
    <KtScaffold
      appBar={<KtAppBar title={`${kind}二维码名片`} right={circle.isManager && <ShareIconWidget onTap={share} />} />}
    >
      <Access circle={circle}>
        <div className={styles.page}>
          <div className={styles.frame}>
            <div ref={card}>
              <CircleCard {...{ circle, kind }} pictureSize={84} className={styles.card}>
                <div className={styles.code}>
                  <KtQRCode text={link} size={196} padding={12} borderRadius={10} />
                </div>
                <KtText color="var(--text-dim)" fontSize="small" maxLines={2} textAlign="center">
                  扫上面的二维码图案，加入该{kind}！
                </KtText>
                <i className={styles.edge} />
              </CircleCard>
            </div>
            <div className={styles.save}>
              <KtButton text="保存图片" width={180} height={40} onTap={save} />
            </div>
          </div>
        </div>
      </Access>
    </KtScaffold>
  );
}
