/*
 * Shows the business card of a zone, with a link made from the id alone, whatever has loaded.
 */
import { QrcodeType } from '../../common/qrcode.ts';
import { BusinessCard } from '../shared/circles/BusinessCard.tsx';
import { useZone } from '../shared/circles/circles.ts';

export default function UnionBusinessCardPage({ extra: unionId }: { extra: number }) {
  return <BusinessCard circle={useZone(unionId)} kind="赛区" link={QrcodeType.createShareUnionQrcodeData(unionId)} />;
}
