import { KtGestureDetector } from '../display/KtGestureDetector.tsx';

export const ShareIcons = {
  shareIconFill: 'assets/images/common/icon_share_match.png',
  shareIconOutline: 'assets/images/common/share.png',
} as const;

/** The share button of app bars. */
export const ShareIconWidget = ({ icon = ShareIcons.shareIconOutline as string, onTap = () => {} }) => (
  <KtGestureDetector label="分享" onTap={onTap}>
    <img src={icon} alt="" width={28} height={28} />
  </KtGestureDetector>
);
