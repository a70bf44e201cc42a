/*
 * Plays the update server, and decides which tabs the app shows. `controls` put a newer package, a
 * patch or switched-off sections into the world; `answers` tell the phones about the package and
 * the sections, and `sendUpdate` serves the files and the signed description of a patch. Some
 * faults of a package show in its announcement, others only once it is downloaded.
 */
import { generateKeyPairSync, sign } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';
import type { Answers } from '../world/area.ts';
import type { World } from './index.ts';

/** What is wrong with a package: its notice, its link, the line in the middle of it, or who has signed it. */
type PackageFault = 'incomplete' | 'insecure' | 'missing' | 'cut' | 'foreign';

type NewPackage = { version: string; isForced?: boolean; fault?: PackageFault };
type Patch = { number: number; isForged?: boolean };

/** The tabs of the main page. */
const sections = {
  home_section: '首页',
  union_community_section: '赛区赛馆',
  live_match_section: '现场大赛',
  online_section: '在线选拔',
  mine_section: '我的',
};
/**
 * Taken from the table above, so a new tab needs to be added only there.
 */
export type Section = keyof typeof sections;

export const seed = () => ({
  /** Newer than what the phones have. */
  updates: { package: null as NewPackage | null, patch: null as Patch | null },

  sectionsOff: [] as Section[],
});

/**
 * Must be a multiple of `part`, because the download closes only when exactly this much is sent.
 * Here that makes 48 parts, which at 80 ms each take about four seconds.
 */
const size = 12 * 1024 * 1024;
const part = 256 * 1024;

export const answers = {
  getAppLatestVersionInfo(world, { home, device }) {
    const { version, isForced, fault } = world.updates.package ?? {};
    // Without a package all three values are undefined, and the empty answer means that there is
    // nothing newer.
    if (!version) return {};
    // A language without notes, or none at all, gets those in simplified Chinese.
    const { title, content } = notes[device.selectLanguageType as number] ?? notes[3];
    // Only 'insecure' changes the link and only 'incomplete' empties the notice. With 'missing',
    // 'cut' and 'foreign' the announcement looks flawless.
    const host = fault === 'insecure' ? 'http://downloads.example' : `${home}/dist/updates`;
    return {
      native: {
        app_name: 'Pemvo',
        version,
        native_app_min_version: '1.0.0',
        update_title: `${title} ${version}`,
        update_content: fault === 'incomplete' ? '' : content,
        download_link: `${host}/pemvo-${version}.apk`,
        force_update_switch: isForced ? 2 : 1,
      },
    };
  },

  // Sections that are off stay in the list with status 1 instead of 2, so the ids don't shift.
  getFunctionInfo: (world) =>
    Object.entries(sections).map(([key, title], i) => ({
      id: String(i + 1),
      key,
      title,
      status: world.sectionsOff.includes(key as Section) ? 1 : 2,
    })),
} satisfies Partial<Answers>;

export const controls = {
  updates: ({ updates }: World) => updates,

  publishPackage(world: World, newer: NewPackage | null) {
    world.updates.package = newer;
  },
  /** For the code of version 1.0.0. */
  publishPatch(world: World, patch: Patch | null) {
    world.updates.patch = patch;
  },
  /** What phones check patches with. A release has it from its build. */
  patchKey: () => keys().publicKey.toString('base64'),

  sections: ({ sectionsOff }: World) =>
    Object.entries(sections).map(([key, title]) => ({
      key: key as Section,
      title,
      isOn: !sectionsOff.includes(key as Section),
    })),

  switchSection(world: World, section: Section, on: boolean) {
    // Taken out first in either case, so that switching off twice doesn't list the section twice.
    world.sectionsOff = world.sectionsOff.filter((other) => other !== section);
    if (!on) world.sectionsOff.push(section);
  },
};

/** A package or a patch, or what the web site says of the newest patch. */
export function sendUpdate(world: World, home: string, path: string): Response {
  const { package: newer, patch } = world.updates;
  if (patch && path === 'patches/1.0.0/stable.json') {
    // A forged patch carries a genuine signature of a different text. It doesn't fit the code that
    // the zip path sends, so checking it with `patchKey` fails.
    const signed = patch.isForged ? 'another patch' : codeOf(patch);
    const signature = sign('sha256', Buffer.from(signed), keys().privateKey).toString('base64');
    return Response.json({ number: patch.number, url: `${home}/dist/updates/patch-${patch.number}.zip`, signature });
  }
  if (patch && path === `patch-${patch.number}.zip`) return new Response(codeOf(patch));
  // A 'missing' package falls through to the 404, although it was announced. So does any version
  // but the newest.
  if (newer && newer.fault !== 'missing' && path === `pemvo-${newer.version}.apk`) return sendPackage(newer);
  return new Response(null, { status: 404 });
}

/**
 * Both the signature and the download take their text from here, and only fit each other as long
 * as they do.
 */
const codeOf = ({ number }: Patch) => `The code of patch ${number}`;

/** As slowly as over a phone's line. Its first line says what a phone reads in a real one. */
function sendPackage({ version, fault }: NewPackage): Response {
  const about = JSON.stringify({ app: 'Pemvo', signer: fault === 'foreign' ? 'somebody else' : 'Pemvo', version });
  let sent = 0;
  const body = new ReadableStream<Uint8Array>({
    async pull(stream) {
      await wait(80);
      // Breaks off after 24 of the 48 parts, while the header has promised the full size.
      if (fault === 'cut' && sent >= size / 2) return stream.error(new Error('The line is lost'));
      // The first part is the description, filled up with spaces to 256 KiB; the others are zeros.
      // `padEnd` counts characters, so the length in bytes is right only while the description is
      // plain ASCII.
      stream.enqueue(sent ? new Uint8Array(part) : Buffer.from(`${about}\n`.padEnd(part)));
      sent += part;
      if (sent === size) stream.close();
    },
  });
  return new Response(body, { headers: { 'content-length': String(size) } });
}

let pair: { publicKey: Buffer; privateKey: string } | undefined;

/** Each start of the back end has its own. */
function keys() {
  // Made at the first use and then kept, because `patchKey` and `sendUpdate` must work with the
  // same pair. The public half is in DER form, ready for base64, and the private one in PEM form
  // for `sign`.
  pair ??= generateKeyPairSync('rsa', {
    modulusLength: 2048,
    publicKeyEncoding: { type: 'spki', format: 'der' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  });
  return pair;
}

/** By the number of the language. */
const notes: Record<number, { title: string; content: string }> = {
  1: {
    title: 'New version',
    content: `What is new:
1. Tables open faster, and a lost connection is back within a second.
2. Replays can be stopped at any card, stepped back, and watched at double speed.
3. Referees see open calls of all tables in one list, longest wait first.
4. Posters of matches, venues and rankings can be kept in the album.
5. Large text now has the room that it needs on every page.
6. Many small faults are gone. Thank you for telling us about them!`,
  },
  2: {
    title: '發現新版本',
    content: `本次更新：
1. 牌桌開啟更快，斷線後一秒內自動重連；
2. 牌局回放可在任意一張牌暫停、後退，並支援兩倍速播放；
3. 裁判可在同一列表中查看所有牌桌的呼叫，等待最久的排在最前；
4. 賽事、賽館與排行榜海報可儲存到相簿；
5. 大字體模式下，各頁面文字顯示更完整；
6. 修復若干已知問題，感謝大家的回饋！`,
  },
  3: {
    title: '发现新版本',
    content: `本次更新：
1. 牌桌打开更快，断线后一秒内自动重连；
2. 牌局回放可在任意一张牌暂停、后退，并支持两倍速播放；
3. 裁判可在同一列表中查看所有牌桌的呼叫，等待最久的排在最前；
4. 赛事、赛馆与排行榜海报可保存到相册；
5. 大字体模式下，各页面文字显示更完整；
6. 修复若干已知问题，感谢大家的反馈！`,
  },
};
