import { createPublicKey } from 'node:crypto';
import { must } from './install.mjs';

const host = {
  isRight: (text) => URL.canParse(`https://${text}`) && new URL(`https://${text}`).host === text.toLowerCase(),
  what: 'a bare host like api.example.com, without https:// or a path',
};

/** What a release is built with. Wrong ones would strand all phones at once, and nobody would see it before. */
const settings = {
  VITE_API_HOST: host,
  VITE_WEB_HOST: host,
  VITE_PATCH_PUBLIC_KEY: {
    isRight: (text) => readPublicKey(text)?.asymmetricKeyType === 'rsa',
    what: 'the public half of the key that signs patches, as the README makes it',
  },
  VITE_WECHAT_ID: {
    isRight: (text) => /^wx\w+$/.test(text),
    what: 'the id that WeChat gave the app, like wx0123456789abcdef',
    isOptional: true,
  },
  VITE_CRASH_REPORT_URL: {
    isRight: (text) => /^https:\/\/\S+$/.test(text) && URL.canParse(text),
    what: 'a whole address that begins with https://',
    isOptional: true,
  },
};

/** Ends the command with a sentence for each setting that is missing or wrong. */
export function checkSettings() {
  const wrong = Object.entries(settings).filter(([name, { isRight, isOptional }]) => {
    const text = process.env[name];
    return text ? !isRight(text) : !isOptional;
  });
  must(!wrong.length, wrong.map(([name, { what }]) => `${name} must be ${what}.`).join('\n'));
}

/** The key in a text, unless phones would read another one or none: they skip signs that they don't know. */
export function readPublicKey(text) {
  const encoded = text.replace(/-----(BEGIN|END) PUBLIC KEY-----|\s/g, '');
  try {
    const key = createPublicKey({ key: Buffer.from(encoded, 'base64'), format: 'der', type: 'spki' });
    return key.export({ format: 'der', type: 'spki' }).toString('base64') === encoded ? key : undefined;
  } catch {
    return undefined;
  }
}
