import { CapacitorWechat } from '@capgo/capacitor-wechat';
import { base64 } from './capacitor_host.ts';
import { platform } from './index.ts';
import type { Bytes, Services, WeChatMessage } from './services.ts';

export const weChat: Services['weChat'] = {
  register: (appId) => CapacitorWechat.initialize({ appId }).then(() => true),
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
    await Promise.race([taken, CapacitorWechat.share(weChatOptions(message))]);
    return true;
  },
};

const picture = (bytes: Bytes) => `data:image/jpeg;base64,${base64(bytes)}`;

/** The numbers are WeChat's own. */
const scenes = { chat: 0, moments: 1, favourites: 2 };

function weChatOptions(message: WeChatMessage): Parameters<typeof CapacitorWechat.share>[0] {
  const scene = scenes[message.scene];
  if ('text' in message) return { scene, type: 'text', text: message.text };
  if ('image' in message) return { scene, type: 'image', imageUrl: picture(message.image) };
  const { url, title, description, thumbnail } = message;
  return { scene, type: 'link', link: url, title, description, thumbUrl: thumbnail ? picture(thumbnail) : undefined };
}
