/*
 * Shows the card of one zone, with both the zone and the code derived from `extra`.
 */
import { QrcodeType } from '../../common/qrcode.ts';
import { useZone } from '../shared/circles.ts';
import { BusinessCard } from './BusinessCard.tsx';

export default function UnionBusinessCardPage({ extra: unionId }: { extra: number }) {
  return <BusinessCard circle={useZone(unionId)} kind="赛区" link={QrcodeType.createShareUnionQrcodeData(unionId)} />;
}
