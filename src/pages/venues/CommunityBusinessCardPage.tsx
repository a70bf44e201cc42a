/*
 * Shows a venue's business card, built from the shared venue state and from a link that carries
 * the venue's id as QR code data.
 */
import { QrcodeType } from '../../common/qrcode.ts';
import { BusinessCard } from '../shared/circles/BusinessCard.tsx';
import { useVenue } from '../shared/circles/circles.ts';

export default function CommunityBusinessCardPage({ extra: communityId }: { extra: number }) {
  return (
    <BusinessCard
      circle={useVenue(communityId)}
      kind="赛馆"
      link={QrcodeType.createShareCommunityQrcodeData(communityId)}
    />
  );
}
