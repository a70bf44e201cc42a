/*
 * Shows the card of one venue, with both the venue and the code derived from the id in `extra`.
 */
import { QrcodeType } from '../../common/qrcode.ts';
import { useVenue } from '../shared/circles.ts';
import { BusinessCard } from './BusinessCard.tsx';

export default function CommunityBusinessCardPage({ extra: communityId }: { extra: number }) {
  return (
    <BusinessCard
      circle={useVenue(communityId)}
      kind="赛馆"
      link={QrcodeType.createShareCommunityQrcodeData(communityId)}
    />
  );
}
