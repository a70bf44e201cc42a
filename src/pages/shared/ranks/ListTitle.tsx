import { KtText } from '../../../ui/display/KtText.tsx';

/** Stands above a column of a list. */
export const ListTitle = ({ children, className }: { children?: string; className?: string }) => (
  <KtText className={className} color="var(--text-off)" fontSize="small">
    {children}
  </KtText>
);
