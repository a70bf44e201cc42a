/*
 * Shows a web page under an app bar. The address and the optional share data come from the route's
 * `extra`; the share data gives the title and also decides whether there is a share button.
 */
import { useView } from '../../navigation/hooks.ts';
import type { Extra } from '../../navigation/routes.ts';
import { CdnInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtWebview } from '../../ui/media/KtWebview.tsx';
import { KtShareUtil } from '../../ui/share/KtShareUtil.tsx';
import { ShareIconWidget } from '../../ui/share/ShareIconWidget.tsx';

/** A web address inside the app. One that begins with "/" lies on the content server. */
export default function WebPage({ extra: { url, shareWebPageData } }: { extra: Extra<'/web-page'> }) {
  const view = useView();
  // A url of "/help" is appended to this base as it stands, and goes alone while the base is null.
  // Any url without a leading slash is passed on unchanged.
  const { cdnBaseUrl } = useHolder(CdnInfoProvider);
  return (
    <KtScaffold
      appBar={
        <KtAppBar
          title={shareWebPageData?.title}
          right={
            shareWebPageData && (
              <ShareIconWidget onTap={() => void KtShareUtil.shareWebPageUniversal(view, shareWebPageData)} />
            )
          }
        />
      }
    >
      <KtWebview url={url.startsWith('/') ? (cdnBaseUrl ?? '') + url : url} />
    </KtScaffold>
  );
}
