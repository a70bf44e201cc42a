import { ShareIcon } from '../display/icons.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';

/** The share button of app bars. */
export const ShareIconWidget = ({ onTap }: { onTap: () => void }) => (
  <KtGestureDetector label="分享" onTap={onTap}>
    <ShareIcon size={26} strokeWidth={1.5} color="var(--text-soft)" />
  </KtGestureDetector>
);
