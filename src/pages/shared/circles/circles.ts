/*
 * Gives a page about a venue or a zone its shared holder, and keeps that holder's details and
 * review count loaded. useVenue and useZone differ in the requests, events and words they hand to
 * useUpToDate, which asks on events, on polls and on the first frame. Nothing here copies an
 * answer into the holder; only refusals, and a zone's lost venue, are written to it. useRegion
 * stands apart and turns region codes into names.
 */
import { useRef } from 'react';
import { HttpApi } from '../../../api/http_api.ts';
import {
  CommunityDetailEvent,
  CommunityUnReviewCountEvent,
  UnionDetailEvent,
  UnionUnReviewCountEvent,
} from '../../../common/events.ts';
import { RegionUtil } from '../../../models/region.ts';
import { useFirstFrame, useKtEvent, useView } from '../../../navigation/hooks.ts';
import { ApiError } from '../../../net/api_error.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../../../state/circles.ts';
import { useHolder } from '../../../state/useHolder.ts';
import { KtToast } from '../../../ui/feedback/KtToast.tsx';
import { errorMessage, underOverlay } from '../../../ui/feedback/request.ts';
import { useLoaded } from '../../../ui/useLoaded.ts';
import { usePolling } from '../../../ui/usePolling.ts';

/** The venue that a page is about, loaded where no page below has done so, and kept up to date. */
export function useVenue(id: number): CommunityDetailsProvider {
  const venue = useHolder(CommunityDetailsProvider, id);
  useUpToDate(venue, {
    details: [CommunityDetailEvent, () => HttpApi.getCommunityDetail(id)],
    reviewCount: [CommunityUnReviewCountEvent, () => HttpApi.getCommunityReviewCount(id)],
    lookUp: () => HttpApi.getCommunityById(id),
    goneText: '该赛馆不存在或已解散',
  });
  return venue;
}

/** The zone that a page is about. */
export function useZone(id: number): UnionDetailsProvider {
  const zone = useHolder(UnionDetailsProvider, id);
  // Asks for the zone as part of the venue it is known by. When the server refuses and that venue
  // is itself not found, the zone forgets it and is asked for once more on its own.
  const getDetails = async () => {
    const { communityId } = zone;
    try {
      await HttpApi.getUnionDetail(id, { communityId });
    } catch (error) {
      // The order spares requests: the venue is looked up only if one was named and the server
      // refused.
      const isAboutVenue =
        communityId !== null && isRefusal(error) && (await isMissing(() => HttpApi.getCommunityById(communityId)));
      if (!isAboutVenue) throw error;
      // This takes the id that was asked with, read before the first await.
      zone.forgetVenue(communityId);
      await HttpApi.getUnionDetail(id);
    }
  };
  useUpToDate(zone, {
    details: [UnionDetailEvent, getDetails],
    reviewCount: [UnionUnReviewCountEvent, () => HttpApi.getUnionReviewCount(id)],
    lookUp: () => HttpApi.getUnionById(id),
    goneText: '该赛区不存在或已解散',
  });
  return zone;
}

/**
 * Read by position below: the event that calls for a part, then the request that gets it.
 */
type Part = [event: new () => object, ask: () => Promise<unknown>];
type Parts = {
  details: Part;
  reviewCount: Part;
  /** Only this one has promised a code for what isn't there. */
  lookUp: () => Promise<unknown>;
  goneText: string;
};

function useUpToDate(
  circle: CommunityDetailsProvider | UnionDetailsProvider,
  { details, reviewCount, lookUp, goneText }: Parts,
): void {
  const view = useView();
  // A circle that is gone is refused even if it was loaded. Any other refusal is noted only while
  // there is nothing to show, so loaded details stay on the page.
  const askForDetails = async () => {
    try {
      await details[1]();
    } catch (error) {
      if (isRefusal(error)) {
        if (await isMissing(lookUp)) circle.refuse(goneText);
        else if (!circle.isLoaded) circle.refuse(errorMessage(error));
      }
      // Thrown on, so that the holder's runner learns of the failure too.
      throw error;
    }
  };
  const loadDetails = () => circle.details.run(askForDetails);
  const loadReviewCount = () => circle.reviews.run(reviewCount[1]);
  const loadAll = () => Promise.all([loadDetails(), loadReviewCount()]);
  // Whoever has just become a manager is told of requests, too.
  useKtEvent(details[0], () => void loadAll());
  useKtEvent(reviewCount[0], () => void loadReviewCount());
  // The hall doesn't tell everybody of everything. A page that has just been opened shows what those below it know.
  const wasShown = useRef(false);
  usePolling(
    (isStart, isNews) => {
      // The first call only sets the flag, as the first frame below loads what is missing. Later
      // ones renew the details, and the count for managers or when there is a start or news.
      if (wasShown.current) {
        void loadDetails();
        if (circle.isManager || isStart || isNews) void loadReviewCount();
      }
      wasShown.current = true;
    },
    { isCalm: true },
  );
  useFirstFrame(async () => {
    if (circle.isLoaded) return;
    await underOverlay(view, loadAll);
    // A toast is left for failures that brought neither details nor a refusal, while the view is
    // still there.
    if (!circle.isLoaded && !circle.refusal && view.mounted) KtToast.showToast(errorMessage(undefined));
  });
}

const isRefusal = (error: unknown) => error instanceof ApiError && error.isRefusal;

/**
 * It never rejects for a failed request: a look-up that fails for another reason than "not found"
 * counts as not missing, so a bad line declares nothing gone.
 */
const isMissing = (lookUp: () => Promise<unknown>): Promise<boolean> =>
  lookUp().then(
    () => false,
    (error) => error instanceof ApiError && error.isNotFound,
  );

type Place = { province_id?: number | null; city_id?: number | null; area_id?: number | null };

/** Where a venue is, by the names of its regions; nothing until they are known. */
export function useRegion(place: Place | null): string {
  const { province_id: province = null, city_id: city = null, area_id: area = null } = place ?? {};
  // The key is a text, so equal codes in a new object make the same key: province 11 alone gives
  // "11,,".
  const { data: names } = useLoaded(() => RegionUtil.getRegionStringByCode({ province, city, area }), {
    key: String([province, city, area]),
  });
  return names ? RegionUtil.formatRegion(names, { split: true }) : '';
}
