/*
 * Shows the chosen option on a button and pushes a popup onto the navigation stack when it is
 * tapped. The popup gets the list, the current index and a `select` callback as they are at the
 * tap, and is placed against the button's element. A pick runs back through `select`, which
 * updates the button's own value first and then tells the parent. The entry of the popup is kept
 * in a ref, so that it can be closed when the button goes.
 */
import { autoUpdate, flip, useFloating } from '@floating-ui/react-dom';
import { type CSSProperties, useEffect, useEffectEvent, useRef, useState } from 'react';
import { afterFrame } from '../../common/frames.ts';
import { useView } from '../../navigation/hooks.ts';
import { type Entry, stack } from '../../navigation/stack.ts';
import { DropDownIcon } from '../display/icons.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import { useOwnValue } from '../useOwnValue.ts';
import styles from './KtOptionOverlay.module.css';

/**
 * Values are compared with `===`, so an object only matches if it is the same instance. In this
 * menu the labels serve as React keys and must differ within one list.
 */
export type KtOptionOverlayData<T = number> = { label: string; value: T };

type Options<T> = {
  /** At least one; those given first stay. */
  options: KtOptionOverlayData<T>[];
  value: T;
  /** Also told when `value` is none of the options and the first one is shown in its place. */
  onSelected: (value: T) => void;
  /** With large text it gets wider. */
  width: number;
  height: number;
  fontSize: number;
  iconSize: number;
  padding?: CSSProperties['padding'];
  decoration?: CSSProperties;
  menuDecoration?: CSSProperties;
};

/** A small drop-down: the chosen option, and under it, after a tap, all of them. */
export function KtOptionOverlay<T>({ options, value, onSelected, height, ...look }: Options<T>) {
  const width = `calc(${look.width}px * var(--text-scale))`;
  // Taken from the first render only: another `options` array passed later changes nothing here.
  const [list] = useState(options);
  const [chosen, choose] = useOwnValue(value);
  const found = list.findIndex((option) => option.value === chosen);
  // `findIndex` gives -1 for a value that isn't in the list, which becomes 0. With values 10, 20
  // and a chosen 30, `found` is -1 and the button shows the label of 10.
  const index = Math.max(0, found);

  const reportFirst = useEffectEvent(() => onSelected(list[0].value));
  useEffect(() => {
    // What `afterFrame` returns serves as the effect's cleanup. `found` is tested rather than
    // `index`, as `index` is 0 for a real first option too.
    if (found < 0) return afterFrame(reportFirst);
  }, [found]);

  const button = useRef<HTMLDivElement>(null);
  const menu = useRef<Entry>(undefined);
  useEffect(() => () => menu.current?.close(), []);

  const open = () => {
    const select = (option: KtOptionOverlayData<T>) => {
      // Nothing in here closes the menu: that is left to the click handler on the layer around the
      // options.
      choose(option.value);
      onSelected(option.value);
    };
    const style = { ...look.menuDecoration, width };
    const content = <Menu {...{ list, index, select, style }} target={button.current} />;
    menu.current = stack.push({ kind: 'popup', content });
  };
  return (
    <div ref={button} style={{ width, height }}>
      <KtGestureDetector className={styles.button} style={{ ...look.decoration, padding: look.padding }} onTap={open}>
        <KtText color="var(--text)" fontSize={look.fontSize} className={styles.label}>
          {list[index].label}
        </KtText>
        <DropDownIcon size={look.iconSize} color="var(--text-soft)" />
      </KtGestureDetector>
    </div>
  );
}

type MenuOptions<T> = {
  list: KtOptionOverlayData<T>[];
  index: number;
  select: (option: KtOptionOverlayData<T>) => void;
  style: CSSProperties;
  target: HTMLElement | null;
};

/** Right under its button, or above it where there is no room. */
function Menu<T>({ list, index, select, style, target }: MenuOptions<T>) {
  const { entry } = useView();
  // `flip` moves the menu above the button when it would overflow below, and `autoUpdate` places
  // it anew on scrolling or resizing for as long as it is mounted.
  const { refs, floatingStyles } = useFloating({
    placement: 'bottom-start',
    elements: { reference: target },
    middleware: [flip()],
    whileElementsMounted: autoUpdate,
  });
  return (
    <div className={styles.layer} onClick={() => entry.close()}>
      <div ref={refs.setFloating} className={styles.menu} style={{ ...style, ...floatingStyles }}>
        {list.map((option, i) => (
          <KtGestureDetector key={option.label} className={styles.option} onTap={() => select(option)}>
            <KtText color={i === index ? 'var(--gold)' : 'var(--text-soft)'} fontSize={12.5}>
              {option.label}
            </KtText>
          </KtGestureDetector>
        ))}
      </div>
    </div>
  );
}
