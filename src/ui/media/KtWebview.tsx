import { useEffect, useState } from 'react';
import { logger } from '../../common/logger.ts';
import { platform } from '../../platform/index.ts';
import { KtAnimationLoading } from './KtAnimationLoading.tsx';
import styles from './KtWebview.module.css';
import { PhoneWebPage } from './PhoneWebPage.tsx';

/** Addresses come from banners, news and QR codes too: whatever isn't a web page stays closed. */
function webAddress(url: string): URL | null {
  const address = URL.canParse(url) ? new URL(url) : null;
  if (address && ['http:', 'https:'].includes(address.protocol)) return address;
  logger.error('[KtWebview] not a web address');
  return null;
}

/** A web page inside the app, kept apart from the app's own data. It may open other apps, such as the phone's dialler. */
export function KtWebview({ url }: { url: string }) {
  const [loaded, setLoaded] = useState(false);
  const [ready, setReady] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setReady(true), 500);
    return () => clearTimeout(timer);
  }, []);
  const address = webAddress(url);
  if (!address) return null;
  if (platform.openWebPage) return <PhoneWebPage address={address.href} ready={ready} />;
  const ownData = address.origin === location.origin ? '' : ' allow-same-origin';
  return (
    <div className={styles.view}>
      <iframe
        title={address.hostname}
        src={address.href}
        allow="camera; microphone" // after a question to the user
        sandbox={`allow-scripts allow-forms allow-popups allow-top-navigation-to-custom-protocols${ownData}`}
        onLoad={() => setLoaded(true)}
      />
      {ready && !loaded && <KtAnimationLoading />}
    </div>
  );
}
