import { type ComponentProps, useLayoutEffect, useState } from 'react';
import { characters } from '../../common/format.ts';
import { KtText } from '../display/KtText.tsx';
import { useSize } from '../useSize.ts';
import { KtPopup } from './KtPopup.tsx';

type Options = Omit<ComponentProps<typeof KtText>, 'children'> & {
  /** What people have written. */
  text: string;
  /** Stands before it where there is little room. */
  title?: string;
};

/** A few lines of a text that may be longer: a tap shows the whole of it. */
export function KtLongText({ text, title = '', ...look }: Options) {
  const [box, size] = useSize();
  const [isCut, setIsCut] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text or another width has other lines
  useLayoutEffect(() => {
    const words = document.createRange();
    words.selectNodeContents(box.current!);
    const last = [...words.getClientRects()].at(-1);
    // Letters may be higher than their line.
    setIsCut(last !== undefined && last.top + last.height / 2 > box.current!.getBoundingClientRect().bottom);
  }, [text, size]);
  return (
    <div ref={box}>
      {KtPopup.text(<KtText {...look}>{title + text}</KtText>, text, {
        disable: !isCut && characters(text).length < 40,
      })}
    </div>
  );
}
