import { servers } from './servers.ts';

const shareLink = (type: string) => (id: number) =>
  `${servers.webPage('/dist/download.html')}?${new URLSearchParams({ etype: type, eid: String(id) })}`;

/** What a scanned code is for. Shared links lead people without the app to its download. */
export const QrcodeType = {
  isSceneMatchSignUp: (type: string) => type === '1',
  isSceneMatchDeviceBinding: (type: string) => type === '5',
  isScanLoginDevice: (type: string) => type === '6',
  isShareMatch: (type: string) => type === '7',
  isShareUnion: (type: string) => type === '8',
  isShareCommunity: (type: string) => type === '9',

  createShareMatchQrcodeData: shareLink('7'),
  createShareUnionQrcodeData: shareLink('8'),
  createShareCommunityQrcodeData: shareLink('9'),
};
