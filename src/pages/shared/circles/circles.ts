import { HttpApi } from '../../../api/http_api.ts';
import {
  AskAgainEvent,
  CommunityDetailEvent,
  CommunityUnReviewCountEvent,
  UnionDetailEvent,
  UnionUnReviewCountEvent,
} from '../../../common/events.ts';
import { RegionUtil } from '../../../models/region.ts';
import { useFirstFrame, useKtEvent, useView, useVisibility } from '../../../navigation/hooks.ts';
import { ApiError } from '../../../net/api_error.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../../../state/circles.ts';
import { useHolder } from '../../../state/useHolder.ts';
import { KtToast } from '../../../ui/feedback/KtToast.tsx';
import { errorMessage, underOverlay } from '../../../ui/feedback/request.ts';
import { useLoaded } from '../../../ui/useLoaded.ts';

/** The venue that a page is about, loaded where no page below has done so, and kept up to date. */
export function useVenue(id: number): CommunityDetailsProvider {
  const venue = useHolder(CommunityDetailsProvider, id);
  const details = async () => {
    try {
      await HttpApi.getCommunityDetail(id);
    } catch (error) {
      if (error instanceof ApiError && error.isNotFound) venue.setGone();
      throw error;
    }
  };
  const reviewCount = () => HttpApi.getCommunityReviewCount(id);
  useUpToDate(venue, [CommunityDetailEvent, details], [CommunityUnReviewCountEvent, reviewCount]);
  return venue;
}

/** The zone that a page is about. */
export function useZone(id: number): UnionDetailsProvider {
  const zone = useHolder(UnionDetailsProvider, id);
  const details = () => HttpApi.getUnionDetail(id, { communityId: zone.communityId });
  const reviewCount = () => HttpApi.getUnionReviewCount(id);
  useUpToDate(zone, [UnionDetailEvent, details], [UnionUnReviewCountEvent, reviewCount]);
  return zone;
}

type Part = [event: new () => object, ask: () => Promise<unknown>];

function useUpToDate(circle: CommunityDetailsProvider | UnionDetailsProvider, details: Part, reviewCount: Part): void {
  const view = useView();
  const loadDetails = () => circle.details.run(details[1]);
  const loadReviewCount = () => circle.reviews.run(reviewCount[1]);
  const loadAll = () => Promise.all([loadDetails(), loadReviewCount()]);
  // Whoever has just become a manager is told of requests, too.
  useKtEvent(details[0], () => void loadAll());
  useKtEvent(reviewCount[0], () => void loadReviewCount());
  // A change may be made, and the answer that would show it lost.
  useKtEvent(AskAgainEvent, () => void loadAll());
  // The hall doesn't tell everybody of everything.
  useVisibility({ onPopNext: () => void loadAll() });
  useFirstFrame(async () => {
    if (circle.isLoaded) return;
    await underOverlay(view, loadAll);
    if (!circle.isLoaded && view.mounted) KtToast.showToast(errorMessage(undefined));
  });
}

type Place = { province_id?: number | null; city_id?: number | null; area_id?: number | null };

/** Where a venue is, by the names of its regions; nothing until they are known. */
export function useRegion(place: Place | null): string {
  const { province_id: province = null, city_id: city = null, area_id: area = null } = place ?? {};
  const { data: names } = useLoaded(() => RegionUtil.getRegionStringByCode({ province, city, area }));
  return names ? RegionUtil.formatRegion(names, { split: true }) : '';
}
