import { CapacitorWechat } from '@capgo/capacitor-wechat';
import { base64, host } from './capacitor_host.ts';
import { platform } from './index.ts';
import type { Services, WeChatMessage } from './services.ts';

/** As WeChat knows the app. */
let ownId = '';

export const weChat: Services['weChat'] = {
  async register(appId) {
    ownId = appId;
    await CapacitorWechat.initialize({ appId });
    return true;
  },
  isInstalled: async () => (await CapacitorWechat.isInstalled()).installed,
  async share(message) {
    // Who stays in WeChat sends no answer. It has taken the message once it stands before the app.
    const taken = new Promise<void>((resolve) => {
      const stop = platform.app.onResumedChange((resumed) => {
        if (resumed) return;
        stop();
        resolve();
      });
    });
    await Promise.race([taken, send(message)]);
    return true;
  },
};

/** The numbers are WeChat's own. */
const scenes = { chat: 0, moments: 1, favourites: 2 };

function send(message: WeChatMessage): Promise<unknown> {
  const scene = scenes[message.scene];
  if ('text' in message) return CapacitorWechat.share({ scene, type: 'text', text: message.text });
  if ('image' in message) return host.sendPictureToWeChat({ appId: ownId, scene, data: base64(message.image) });
  const { url, title, description, thumbnail } = message;
  const thumbUrl = thumbnail ? `data:image/jpeg;base64,${base64(thumbnail)}` : undefined;
  return CapacitorWechat.share({ scene, type: 'link', link: url, title, description, thumbUrl });
}
