import { type Ref, useEffect, useImperativeHandle, useRef } from 'react';
import SignaturePad from 'signature_pad';
import { endAllFlicks } from '../../common/flicks.ts';
import { pick } from '../../common/language.ts';
import { KtDottedBorder } from '../display/KtDottedBorder.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtImage } from '../display/KtImage.tsx';
import { KtText } from '../display/KtText.tsx';
import styles from './KtSignature.module.css';

/** Pixels of the picture for one of the pad. */
const ratio = 3;

export type KtSignatureState = {
  /** White strokes on nothing; nothing at all once the pad has gone. */
  toImage(): Promise<ImageBitmap | null>;
};

/** Here people sign with a finger. It takes the height that is left. */
export function KtSignature({ ref }: { ref?: Ref<KtSignatureState> }) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const pad = useRef<SignaturePad>(null);
  useEffect(() => {
    const surface = canvas.current!;
    surface.width = ratio * surface.clientWidth;
    surface.height = ratio * surface.clientHeight;
    const enlarge = () => surface.getContext('2d')!.setTransform(ratio, 0, 0, ratio, 0, 0);
    enlarge();
    // Half of what a stroke measures: the pad draws it with round dots of that radius.
    const drawn = new SignaturePad(surface, { penColor: '#fff', minWidth: 1.5, maxWidth: 3 });
    pad.current = drawn;
    endAllFlicks(surface);
    // A phone that has lost its graphics gives back an empty canvas.
    surface.addEventListener('contextrestored', () => {
      enlarge();
      drawn.fromData(drawn.toData());
    });
    return () => drawn.off();
  }, []);
  useImperativeHandle(ref, () => ({ toImage: async () => canvas.current && createImageBitmap(canvas.current) }), []);
  return (
    <div className={styles.pad}>
      <KtDottedBorder radius={12} strokeWidth={1}>
        <div className={styles.surface}>
          <KtText color="#1f1f1f" fontSize={40} fontWeight={700}>
            签名区
          </KtText>
          <canvas ref={canvas} aria-label={pick('签名区', '簽名區', 'Signature')} />
          <KtGestureDetector className={styles.again} onTap={() => pad.current?.clear()}>
            <KtImage src="assets/images/main/live_tournament/icon_eraser.png" width={18.5} height={17.5} />
            <KtText color="#b2923e" fontSize="text" fontWeight={500} marginLeft={3}>
              重签
            </KtText>
          </KtGestureDetector>
        </div>
      </KtDottedBorder>
    </div>
  );
}
