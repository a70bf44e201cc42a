import type { GetNewsListData } from '../../models/content.ts';
import { KtRouter } from '../../navigation/router.ts';
import { CdnInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';

type Article = Pick<GetNewsListData, 'share_url' | 'image' | 'title' | 'description'>;

/**
 * Opens what a banner or an article leads to: a web address, or a path on the content server. Anything else stays closed.
 * An article with an address of its own can be shared from there.
 */
export function goToWebPage(address: string | null, article?: Article | null): void {
  if (!address || !/^(https?:\/)?\//i.test(address)) return;
  const { share_url: shareUrl, image, title, description } = article ?? {};
  const cdn = image?.startsWith('/') ? (read(CdnInfoProvider).cdnBaseUrl ?? '') : '';
  const shareWebPageData = shareUrl
    ? { shareUrl, image: cdn + (image ?? ''), title: title ?? '', description: description ?? '' }
    : null;
  void KtRouter.goWebPage(address, { shareWebPageData });
}
