import { type ReactNode, type RefObject, useEffect, useImperativeHandle, useRef } from 'react';
import { type Entry, stack } from '../../navigation/stack.ts';

export type ShowCaseStep = { element: HTMLElement; description: string; offsetY: number };

type Options = {
  /** What the page starts the tour with: `useRef<ShowCaseStep>(null)`. */
  showcaseKey: RefObject<ShowCaseStep | null>;
  description: string;
  /** How much lower than its usual place the explanation stands. */
  offsetY?: number;
  children: ReactNode;
};

/** There is one tour at a time. */
let tour: Entry | undefined;

/** Its children are one step of a guided tour, which ends when they go. */
export function KtShowCase({ showcaseKey, description, offsetY = 0, children }: Options) {
  const element = useRef<HTMLDivElement>(null);
  useImperativeHandle(showcaseKey, () => ({ element: element.current!, description, offsetY }), [description, offsetY]);
  useEffect(() => () => tour?.close(), []);
  return <div ref={element}>{children}</div>;
}

/**
 * Leads through the steps that are on the page; done when the user has seen them all or has had enough. Answers false where
 * nothing was shown, as on a page that is covered by now.
 */
KtShowCase.start = async (keys: Options['showcaseKey'][]): Promise<boolean> => {
  const { ShowCaseLayer } = await import('./ShowCaseLayer.tsx');
  const steps = keys.flatMap(({ current }) => (current && isInSight(current.element) ? current : []));
  if (!steps.length) return false;
  tour = stack.push({ kind: 'popup', content: <ShowCaseLayer steps={steps} /> });
  await tour.result;
  return true;
};

const isInSight = (element: HTMLElement) => element.offsetHeight > 0 && !element.closest('[inert]');
