/*
 * Loads the banners, drops those without a picture and shows the rest in a swiper sized to the
 * measured width. A tap looks up the banner by its index and opens what its redirect type asks
 * for.
 */
import { HttpApi } from '../../api/http_api.ts';
import { BannerTarget } from '../../common/enums.ts';
import { KtEvent, ReplaceOnlineFragmentEvent } from '../../common/events.ts';
import type { BannerData } from '../../models/content.ts';
import { KtRouter } from '../../navigation/router.ts';
import { Room } from '../../ui/display/Room.tsx';
import { KtSwiper } from '../../ui/media/KtSwiper.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { useSize } from '../../ui/useSize.ts';
import { goToWebPage } from './web_page.ts';

/** The pictures at the top of the home tab, each a way to somewhere. */
export function HomepageBanner() {
  const [box, { width }] = useSize();
  const { data: banners, isComing } = useLoaded(HttpApi.getBannerList, { memory: 'banners' });
  // Pictures and taps must use this same filtered array. If the first banner has no picture, index
  // 0 means the second one, and looking it up in the full list would open the wrong target.
  const shown = (banners ?? []).filter(({ image }) => image);

  // A redirect type that is not listed does nothing.
  const open = ({ redirect_type, target, ext }: BannerData) => {
    switch (redirect_type) {
      case BannerTarget.sharedWebPage:
        return goToWebPage(target, ext);
      case BannerTarget.webPage:
        return goToWebPage(target);
      case BannerTarget.video:
        // An empty target opens nothing. Otherwise '42' becomes 42, and a text that is not a whole
        // number becomes 0.
        return target && KtRouter.goVideoDetailPage(/^-?\d+$/.test(target) ? Number(target) : 0);
      case BannerTarget.liveMatches:
        return KtRouter.goLiveTournamentPage();
      case BannerTarget.onlineMatches:
        KtRouter.backToMainPage();
        return KtEvent.fire(new ReplaceOnlineFragmentEvent());
    }
  };
  // The box stays in the page even when hidden, so its ref keeps an element to measure. It hides
  // only when loading is over and no picture is left.
  return (
    <div ref={box} hidden={!isComing && !shown.length}>
      {isComing && <Room height={0.4 * width} />}
      {width > 0 && (
        <KtSwiper
          items={shown.map(({ image, title }) => ({ image: image as string, title }))}
          onClick={(index) => void open(shown[index])}
          width={width}
          height={0.4 * width}
          indicatorSize={4}
          indicatorMargin={1.67}
        />
      )}
    </div>
  );
}
