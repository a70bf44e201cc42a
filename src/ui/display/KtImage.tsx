import { type CSSProperties, type ReactNode, type Ref, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { KtConfig } from '../../common/config.ts';
import { logger } from '../../common/logger.ts';
import { KtImageUrlUtil, LocalIconUtil } from '../../common/pictures.ts';
import { pixelRatio } from '../../common/screen_adapter.ts';
import { later } from '../../navigation/later.tsx';
import { CdnInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtDots } from '../feedback/KtDots.tsx';
import type { KtImageEditorState } from '../media/KtImageEditor.tsx';
import { useSecondTries } from '../usePolling.ts';
import styles from './KtImage.module.css';

const KtImageEditor = later(async () => (await import('../media/KtImageEditor.tsx')).default, <Waiting />);

type Options = {
  /** A web address, a path on the content server, an asset, or the number of a built-in avatar. */
  src?: string | null;
  width?: number;
  height?: number;
  fit?: CSSProperties['objectFit'];
  avatarMode?: boolean;
  borderColor?: string;
  borderWidth?: number;
  borderRadius?: number;
  boxShadow?: string;
  padding?: number;
  marginRight?: number;
  marginBottom?: number;
  showLoading?: boolean;
  /** What stands there in place of a picture that can't be shown. */
  errorSlot?: ReactNode;
  /** An extra factor for the size that is asked of the server. */
  customScale?: number;
  /** For a source that is only known later. */
  fetchImageFuture?: () => Promise<string | null>;
  /** Enlarged and moved by fingers, or with a frame around a part of it, which `editor` then tells. */
  imageMode?: 'gesture' | 'editor';
  editor?: Ref<KtImageEditorState>;
  alt?: string;
  className?: string;
};

/** Every picture of the app: it knows where its source is, and what to show until it is there or when it isn't. */
export function KtImage({ src, fetchImageFuture, ...options }: Options) {
  const {
    width,
    height,
    avatarMode = false,
    borderColor = '#dfdfdf',
    borderWidth,
    borderRadius = 0,
    boxShadow,
    padding,
    marginRight,
    marginBottom,
    className = '',
  } = options;
  const fetched = useLaterSource(fetchImageFuture, src);
  const source = fetchImageFuture ? fetched : src;
  const address = getImageSrc(source, avatarMode);
  const style: CSSProperties = {
    width,
    height,
    borderRadius: avatarMode ? 5000 : borderRadius,
    border: borderWidth ? `${borderWidth}px solid ${borderColor}` : undefined,
    boxShadow,
    padding,
    marginRight,
    marginBottom,
  };
  return (
    <span className={`${styles.box} ${className}`} style={style}>
      {source === undefined && fetchImageFuture ? (
        <Waiting show={options.showLoading} />
      ) : (
        <Picture key={address} {...{ source, address }} {...options} />
      )}
    </span>
  );
}

export function getImageSrc(source: string | null | undefined, avatarMode: boolean): string {
  const src = source || (avatarMode ? '1' : KtConfig.defaultErrorImage);
  if (/^(http|assets|blob:)/.test(src)) return src;
  if (src.startsWith('/')) return (read(CdnInfoProvider).cdnBaseUrl ?? '') + src;
  return (avatarMode && LocalIconUtil.getAvatarIcon(src)) || '';
}

/** So many follow at once, and further ones while something else stands there. */
const retries = 3;

function Picture({
  source,
  address,
  width,
  height,
  fit = 'cover',
  alt = '',
  showLoading,
  errorSlot,
  customScale = 1,
  imageMode,
  editor,
}: Options & { source: Options['src']; address: string }) {
  const [state, setState] = useState<'loading' | 'loaded' | 'known' | 'failed'>('loading');
  const [attempt, setAttempt] = useState(0);
  const [failures, setFailures] = useState(0);
  const image = useRef<HTMLImageElement>(null);
  const [start] = useState(() => performance.now());
  // One that was seen a moment ago, as in a list that scrolls back, is there at once.
  useLayoutEffect(() => {
    if (image.current?.complete && image.current.naturalWidth) setState('known');
  }, []);
  const onLoad = () => {
    const isStored = performance.now() - start < 100; // the phone had it already, so there is nothing to wait for
    setState((known) => (known === 'loading' ? (isStored ? 'known' : 'loaded') : known));
  };
  const isWeb = address.startsWith('http');
  const onError = () => {
    if (isWeb && attempt < retries) setTimeout(() => setAttempt(attempt + 1), 100);
    else {
      setState('failed');
      if (isWeb) setFailures(failures + 1);
    }
  };
  const onFound = () => {
    setState('known');
    setFailures(0);
  };
  useSecondTries(failures, () => setAttempt(attempt + 1));
  const isMissing = state === 'failed' || !address;
  useEffect(() => {
    if (isMissing) logger.warning(`[KtImage] there is no picture ${source}`);
  }, [isMissing, source]);
  const src = isWeb ? KtImageUrlUtil.resizeImageUrl(address, width, pixelRatio(), customScale, { height }) : address;
  if (isMissing)
    return (
      <>
        {errorSlot ?? <img src={KtConfig.defaultErrorImage} alt={alt} style={{ objectFit: fit }} />}
        {attempt > retries && (
          <img key={attempt} src={src} alt="" style={{ display: 'none' }} onLoad={onFound} onError={onError} />
        )}
      </>
    );
  if (imageMode) return <KtImageEditor key={attempt} ref={editor} {...{ src, alt, imageMode, onError }} />;
  const isLoading = isWeb && state === 'loading';
  return (
    <>
      {isLoading && <Waiting show={showLoading} />}
      <img
        key={attempt}
        ref={image}
        src={src}
        alt={alt}
        aria-busy={isLoading || undefined} // "false" would make a picture without words speak
        style={{ objectFit: fit }}
        className={isWeb ? { loading: styles.hidden, loaded: styles.fadeIn, known: undefined }[state] : undefined}
        onLoad={onLoad}
        onError={onError}
      />
    </>
  );
}

function Waiting({ show = true }: { show?: boolean }) {
  return show ? (
    <span className={styles.waiting}>
      <KtDots size={24} />
    </span>
  ) : null;
}

/** After eight seconds the picture's own source takes over. Undefined while nothing is known. */
function useLaterSource(fetch: Options['fetchImageFuture'], fallback: Options['src']) {
  const [known, setKnown] = useState<{ fallback: Options['src']; source: string }>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once for each picture, not at every redraw
  useEffect(() => {
    if (!fetch) return;
    let wanted = true;
    const take = (value: string | null | undefined) => {
      if (wanted && value != null) setKnown({ fallback, source: value });
      clearTimeout(timeout);
    };
    const timeout = setTimeout(() => take(fallback ?? ''), 8000);
    fetch().then(take, () => clearTimeout(timeout));
    return () => {
      wanted = false;
      clearTimeout(timeout);
    };
  }, [fallback]);
  return known?.fallback === fallback ? known?.source : undefined;
}
