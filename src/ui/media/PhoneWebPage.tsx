/*
 * Opens an address in the platform's page view and keeps that view over an empty div. The effect
 * opens the page and closes it again; in between, place decides whether it may be seen and where,
 * whenever the page has begun, the stack changes or the div changes its size. Wishes for camera or
 * microphone become a dialog that names the host.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { pick } from '../../common/language.ts';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { platform } from '../../platform/index.ts';
import { KtNoTitleDialog } from '../dialogs/KtNoTitleDialog.tsx';
import { KtAnimationLoading } from './KtAnimationLoading.tsx';
import styles from './KtWebview.module.css';

/** A web page in the phone's own view. That lies above the app, so it hides while its place moves or something covers it. */
export function PhoneWebPage({ address, ready }: { address: string; ready: boolean }) {
  const view = useView();
  const [begun, setBegun] = useState(false);
  const box = useRef<HTMLDivElement>(null);
  // As an effect event it needn't be a dependency, so a new render doesn't close and reopen the
  // page.
  const ask = useEffectEvent(
    (wishes: ('camera' | 'microphone')[], host: string) =>
      new Promise<boolean>((resolve) => {
        const dialog = KtNoTitleDialog.show(question(wishes, host), () => resolve(true), {
          cancelText: pick('不允许', '不允許', 'Deny'),
          confirmText: pick('允许', '允許', 'Allow'),
        });
        // A promise settles once: after a confirmation this false changes nothing.
        void dialog.result.then(() => resolve(false));
      }),
  );

  useEffect(() => {
    // A variable beside the state, because place would only know the begun of the render it was
    // made in.
    let hasBegun = false;
    const place = () => {
      const isFree = hasBegun && view.entry.phase === 'here' && view.isOnTop;
      page?.place(isFree && box.current ? placeOnPage(box.current) : null);
    };
    const page = platform.openWebPage?.(address, {
      onBegun() {
        hasBegun = true;
        setBegun(true);
        place();
      },
      onWish: ask,
    });
    const stop = stack.listen(place);
    const observer = new ResizeObserver(place);
    if (box.current) observer.observe(box.current);
    return () => {
      stop();
      observer.disconnect();
      page?.close();
    };
  }, [address, view]);

  return (
    <div ref={box} className={styles.view}>
      {ready && !begun && <KtAnimationLoading />}
    </div>
  );
}

/** Seen from the app's page, which on a busy phone still slides for some frames after it counts as there. */
function placeOnPage(element: HTMLElement) {
  const { x, y, width, height } = element.getBoundingClientRect();
  const page = element.closest('[data-path]')!.getBoundingClientRect();
  // If both have slid 40 pixels to the right, a box at x 40 gives 40 - 40 = 0, its place at rest.
  return { x: x - page.x, y: y - page.y, width, height };
}

function question(wishes: ('camera' | 'microphone')[], host: string): string {
  const names = {
    camera: pick('相机', '相機', 'the camera'),
    microphone: pick('麦克风', '麥克風', 'the microphone'),
  };
  const wanted = wishes.map((wish) => names[wish]).join(pick('和', '和', ' and '));
  return pick(
    `是否允许“${host}”使用${wanted}？`,
    `是否允許「${host}」使用${wanted}？`,
    `Allow “${host}” to use ${wanted}?`,
  );
}
