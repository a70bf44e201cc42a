/*
 * Builds the bar for the main tabs from the section alone. The home section gets the logo and the
 * others a name from a small table. The bar has no back button, and its background is transparent
 * in the section 'mine'.
 */
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtText } from '../../ui/display/KtText.tsx';

export type MainSection = 'home' | 'union' | 'live' | 'online' | 'mine';

/**
 * Partial, as 'home' shows the logo instead and 'mine' has no entry, which leaves its text empty.
 */
const titles: Partial<Record<MainSection, string>> = { union: '赛区赛馆', live: '现场大赛', online: '在线选拔' };

/** The app bar of the five tabs: the brand or the section's name. */
export const KtAppBarByMainPage = ({ section }: { section: MainSection }) => (
  <KtAppBar
    autoBack={false}
    leftLayoutWidth={100}
    rightLayoutWidth={300}
    bgColor={section === 'mine' ? 'transparent' : 'var(--page)'}
    left={
      section === 'home' ? (
        <img src="assets/images/common/pemvo_logo.png" alt="Pemvo" height={20} />
      ) : (
        <KtText fontWeight={700}>{titles[section]}</KtText>
      )
    }
  />
);
