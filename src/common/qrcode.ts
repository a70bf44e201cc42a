import { servers } from './servers.ts';

export const downloadPage = () => servers.webPage('/dist/download.html');

const shareLink = (type: string) => (id: number) =>
  `${downloadPage()}?${new URLSearchParams({ etype: type, eid: String(id) })}`;

/** What a scanned code is for. Shared links lead people without the app to its download. */
export const QrcodeType = {
  isSceneMatchSignUp: (type: string | null) => type === '1',
  isSceneMatchDeviceBinding: (type: string | null) => type === '5',
  isScanLoginDevice: (type: string | null) => type === '6',
  isShareMatch: (type: string | null) => type === '7',
  isShareUnion: (type: string | null) => type === '8',
  isShareCommunity: (type: string | null) => type === '9',

  createShareMatchQrcodeData: shareLink('7'),
  createShareUnionQrcodeData: shareLink('8'),
  createShareCommunityQrcodeData: shareLink('9'),
};

/** What kind of text a code holds. */
export const TypeUtil = {
  isUrl: (text: string) => /^https?:\/\//.test(text),
  isJsonString(text: string): boolean {
    try {
      JSON.parse(text);
      return true;
    } catch {
      return false;
    }
  },
};
