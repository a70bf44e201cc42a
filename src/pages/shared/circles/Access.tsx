import type { ReactNode } from 'react';
import type { CommunityDetailsProvider, UnionDetailsProvider } from '../../../state/circles.ts';
import { KtNoItemsFoundIndicator } from '../../../ui/display/KtNoItemsFoundIndicator.tsx';
import styles from './Access.module.css';

type Options = {
  circle: CommunityDetailsProvider | UnionDetailsProvider;
  /** Who may see the rest of the page: only the managers unless told otherwise. */
  isAllowed?: boolean;
  children?: ReactNode;
};

/** Somebody's role can change under an open page, and a venue can be disbanded. Then the page says so and shows no more. */
export function Access({ circle, isAllowed = circle.isManager, children }: Options) {
  const { isLoaded, refusal } = circle;
  if (isAllowed) return children;
  if (!isLoaded && !refusal) return null;
  return (
    <div className={styles.notice}>
      <KtNoItemsFoundIndicator hintText={refusal ?? '您已没有权限查看此页面'} />
    </div>
  );
}
