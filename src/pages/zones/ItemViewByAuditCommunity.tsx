/*
 * Draws one application of a venue, with its contact, region and description, and lets the user
 * admit or refuse it. The status decides what stands at the bottom: review buttons while it waits,
 * a settled button afterwards. A decision is sent first, then written into the application object
 * that came from the list, and the card is redrawn from it.
 */
import { useReducer } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { ApplicationStatus } from '../../common/enums.ts';
import type { UnionReviewListItemData } from '../../models/zones.ts';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtLongText } from '../../ui/feedback/KtLongText.tsx';
import { CircleNumber } from '../shared/circles/CircleNumber.tsx';
import { useRegion } from '../shared/circles/circles.ts';
import { ReviewButtons } from '../shared/circles/ReviewButtons.tsx';
import { SettledButton } from '../shared/circles/SettledButton.tsx';
import styles from './ItemViewByAuditCommunity.module.css';

const { waiting, admitted, refused } = ApplicationStatus;

/** A venue that asks to join the zone, or has asked. */
export function ItemViewByAuditCommunity({ application }: { application: UnionReviewListItemData }) {
  const { community_detail: venue, status } = application;
  // The empty object lets the names be taken apart even if the venue or its creator is missing.
  // They are then undefined and appear as '--' below.
  const { mname, mnick, tel } = venue?.create_user_info ?? {};
  // Writing into the application is invisible to React, so raising this counter is what makes the
  // card draw again. The number itself is never read.
  const [, redraw] = useReducer((count: number) => count + 1, 0);

  /** Of those that others have decided, and that the list doesn't hold any more. */
  const isIn = () => HttpApi.isUnionMember(venue?.union_id ?? 0, venue?._id ?? 0);
  // If the request throws, the status stays waiting, and the review buttons remain for another
  // try.
  const decide = async (isAdmitted: boolean) => {
    await HttpApi.reviewJoinUnionApply(application, isAdmitted);
    // The list takes a moment to come anew, and may not hold it any more.
    application.status = isAdmitted ? admitted : refused;
    redraw();
  };
  // isIn is passed on for a null status alone, since an application decided on this card already
  // has its answer. A name that is an empty string gives way to the next one, whereas an empty
  // phone number is shown as it is.
  return (
    <div className={styles.application}>
      <div className={styles.who}>
        <KtImage src={venue?.image} avatarMode width={48} height={48} />
        <div className={styles.words}>
          <div className={styles.line}>
            <KtText fontWeight={500}>{venue?.title ?? '--'}</KtText>
            <Decision status={status} />
          </div>
          <CircleNumber id={venue?._id ?? null} />
        </div>
      </div>
      <Fact label="联系人" value={mname || mnick || '--'} />
      <Fact label="手机号" value={tel ?? '--'} />
      <Fact label="所在地区" value={useRegion(venue)} />
      <KtText color="var(--text-dim)" fontSize="text">
        赛馆简介
      </KtText>
      <KtLongText text={venue?.memo || '无'} color="var(--text-soft)" fontSize="small" lineHeight={1.5} maxLines={3} />
      {/* Either is as high as the other, so that the rows below don't move. */}
      {status === waiting ? (
        <ReviewButtons agreeText="通过" review={decide} />
      ) : (
        <SettledButton isIn={status === null ? isIn : undefined} />
      )}
    </div>
  );
}

function Decision({ status }: { status: number | null }) {
  // Looks the status up as a key. A waiting application has no entry, so the result is undefined
  // and no label is drawn. The 0 is there because null can't serve as an index.
  const decision = {
    [admitted]: { text: '已通过', color: 'var(--gold)' },
    [refused]: { text: '已拒绝', color: 'var(--alert)' },
  }[status ?? 0];
  return (
    decision && (
      <KtText className={styles.decision} color={decision.color} fontSize="small">
        {decision.text}
      </KtText>
    )
  );
}

/**
 * Takes finished text, so the callers choose what stands for a missing value.
 */
const Fact = ({ label, value }: { label: string; value: string }) => (
  <div className={styles.fact}>
    <KtText color="var(--text-dim)" fontSize="text">
      {label}
    </KtText>
    <KtText fontSize="text">{value}</KtText>
  </div>
);
