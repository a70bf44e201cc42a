import { type ReactNode, type RefObject, useImperativeHandle, useRef } from 'react';
import { stack } from '../../navigation/stack.ts';

export type ShowCaseStep = { element: HTMLElement; description: string; offsetY: number };

type Options = {
  /** What the page starts the tour with: `useRef<ShowCaseStep>(null)`. */
  showcaseKey: RefObject<ShowCaseStep | null>;
  description: string;
  /** How much lower than its usual place the explanation stands. */
  offsetY?: number;
  children: ReactNode;
};

/** Its children are one step of a guided tour. */
export function KtShowCase({ showcaseKey, description, offsetY = 0, children }: Options) {
  const element = useRef<HTMLDivElement>(null);
  useImperativeHandle(showcaseKey, () => ({ element: element.current!, description, offsetY }), [description, offsetY]);
  return <div ref={element}>{children}</div>;
}

/** Leads through the steps that are on the page; done when the user has seen them all or has had enough. */
KtShowCase.start = async (keys: Options['showcaseKey'][]): Promise<void> => {
  const { ShowCaseLayer } = await import('./ShowCaseLayer.tsx');
  const steps = keys.flatMap((key) => key.current ?? []);
  if (steps.length) await stack.push({ kind: 'popup', content: <ShowCaseLayer steps={steps} /> }).result;
};
