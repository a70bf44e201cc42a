import type { ReactNode } from 'react';
import type { CommunityDetailsProvider, UnionDetailsProvider } from '../../../state/circles.ts';
import { KtNoItemsFoundIndicator } from '../../../ui/display/KtNoItemsFoundIndicator.tsx';
import styles from './Access.module.css';

type Circle = CommunityDetailsProvider | UnionDetailsProvider;

/** Why the user has no business there any more, in words. */
export const lossOfAccess = ({ isManager, refusal }: Circle, isAllowed = isManager): string | undefined =>
  isAllowed ? undefined : (refusal ?? '您已没有权限查看此页面');

type Options = {
  circle: Circle;
  /** Who may see the rest of the page: only the managers unless told otherwise. */
  isAllowed?: boolean;
  children?: ReactNode;
};

/** Somebody's role can change under an open page, and a venue can be disbanded. Then the page says so and shows no more. */
export function Access({ circle, isAllowed = circle.isManager, children }: Options) {
  if (isAllowed) return children;
  if (!circle.isLoaded && !circle.refusal) return null;
  return (
    <div className={styles.notice}>
      <KtNoItemsFoundIndicator hintText={lossOfAccess(circle, isAllowed)} />
    </div>
  );
}
