import { createPublicKey } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { must } from './install.mjs';

const host = {
  isRight: (text) => URL.canParse(`https://${text}`) && new URL(`https://${text}`).host === text.toLowerCase(),
  what: 'a bare host like api.example.com, without https:// or a path',
};

/** What a release is built with. Wrong ones would strand all phones at once, and nobody would see it before. */
const settings = {
  VITE_API_HOST: host,
  VITE_WEB_HOST: host,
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

export const keyFile = 'patch_key.pub';

/**
 * The public half of the key that signs patches, which the next package gets. It lies in the project, so that all who build
 * it mean the same key; a product with another one names that in the shell.
 */
export function patchKey() {
  if (existsSync(keyFile)) process.env.VITE_PATCH_PUBLIC_KEY ??= readFileSync(keyFile, 'utf8');
  const { VITE_PATCH_PUBLIC_KEY = '' } = process.env;
  const encoded = VITE_PATCH_PUBLIC_KEY.replace(/-----(BEGIN|END) PUBLIC KEY-----|\s/g, '');
  must(
    isKey(encoded),
    `VITE_PATCH_PUBLIC_KEY must be the public half of the key that signs patches, as the README puts it into ${keyFile}.`,
  );
  return encoded;
}

/** Phones skip signs that they don't know, and would read another key or none. */
function isKey(encoded) {
  try {
    const key = createPublicKey({ key: Buffer.from(encoded, 'base64'), format: 'der', type: 'spki' });
    return key.asymmetricKeyType === 'rsa' && encode(key) === encoded;
  } catch {
    return false;
  }
}

/** As phones and the web site hold it. */
export const encode = (publicKey) => publicKey.export({ format: 'der', type: 'spki' }).toString('base64');
