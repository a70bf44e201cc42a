import { CircleRole } from '../common/enums.ts';
import { SharedLoad } from '../common/shared_load.ts';
import type { CommunityDetailData } from '../models/venues.ts';
import type { UnionDetailData } from '../models/zones.ts';
import { Holder, holderOf } from './holder.ts';

const noCircle = {
  /** False until the first answer has come. */
  isLoaded: false,
  /** Why there is nothing to see, in words. */
  refusal: null as string | null,
  title: null as string | null,
  memo: null as string | null,
  image: null as string | null,
  provinceId: null as number | null,
  cityId: null as number | null,
  areaId: null as number | null,
  address: null as string | null,
  isEditTitle: null as boolean | null,
  background: null as string | null,
  backgroundId: null as number | null,
  /** 1 or more is pinned; without it the user can't pin. */
  topPriority: null as number | null,
  /** How many requests wait for a decision. */
  reviewCount: 0,
};

/** What venues and zones keep alike. Pages that show one load it together. */
class Circle extends Holder<typeof noCircle> {
  declare isLoaded: boolean;
  declare refusal: string | null;
  readonly details = new SharedLoad(() => this.isShown);
  readonly reviews = new SharedLoad(() => this.isShown);

  setReviewCount = (reviewCount: number) => this.set({ reviewCount });

  /** Of what happens to it now, nobody hears: the next page loads it anew. */
  protected override onUnseen(): void {
    this.isLoaded = false;
    this.refusal = null;
    this.details.end();
    this.reviews.end();
  }
}

const noVenue = {
  ...noCircle,
  unionId: null as number | null,
  /** `CircleRole`. */
  role: null as number | null,
  memberCount: null as number | null,
  maxMemberNumLimit: null as number | null,
  /** 1 while the user waits to be let in. */
  applied: null as number | null,
  /** `ZoneStanding`. */
  memberStatus: null as number | null,
};

/** A venue as the user sees it. Each has a holder of its own, so that pages of several can lie above each other. */
export class CommunityDetailsProvider extends holderOf(noVenue, Circle) {
  constructor(readonly id: number) {
    super();
  }

  get isManager(): boolean {
    return CircleRole.isManager(this.role);
  }

  initData(venue: CommunityDetailData): void {
    this.set({
      ...common(venue),
      unionId: venue.union_id,
      role: venue.role,
      memberCount: venue.member_count,
      maxMemberNumLimit: venue.max_member_num_limit,
      applied: venue.applied ?? 0,
      memberStatus: venue.member_status ?? 0,
    });
  }

  clearAll(): void {
    this.set(noVenue);
  }

  refuse(refusal: string): void {
    this.set({ ...noVenue, refusal });
  }
}

const noZone = {
  ...noCircle,
  /** `CircleRole`. */
  unionRole: null as number | null,
  /** The venue for which the user looks at the zone. */
  communityId: null as number | null,
  /** `ZoneStanding` of that venue. */
  memberStatus: null as number | null,
};

/** A zone as the user sees it, perhaps on behalf of a venue. */
export class UnionDetailsProvider extends holderOf(noZone, Circle) {
  constructor(readonly id: number) {
    super();
  }

  get isManager(): boolean {
    return CircleRole.isManager(this.unionRole);
  }

  /** Where a venue stands is of interest only for the one that the zone was opened for. */
  initData(zone: UnionDetailData, communityId: number | null = null): void {
    this.set({
      ...common(zone),
      unionRole: zone.role,
      ...(communityId === this.communityId && { memberStatus: zone.member_status }),
    });
  }

  /** That venue has been disbanded: from now on the user looks at the zone for nobody. */
  forgetVenue(communityId: number): void {
    if (communityId === this.communityId) this.set({ communityId: null, memberStatus: null });
  }

  clearAll(communityId: number | null = null): void {
    this.set({ ...noZone, communityId });
  }

  refuse(refusal: string): void {
    this.set({ ...noZone, communityId: this.communityId, refusal });
  }
}

/** What venues and zones have alike. The account of the back office and identity numbers stay out of the app's state. */
const common = (circle: CommunityDetailData | UnionDetailData) => ({
  isLoaded: true,
  refusal: null,
  title: circle.title,
  memo: circle.memo,
  image: circle.image,
  provinceId: circle.province_id,
  cityId: circle.city_id,
  areaId: circle.area_id,
  address: circle.address,
  isEditTitle: circle.is_edit_title,
  background: circle.background,
  backgroundId: circle.background_id,
  topPriority: circle.top_priority,
});
