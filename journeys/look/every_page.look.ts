/*
 * Photographs the app's pages in one text size and language, and writes beside each picture which
 * targets are small and which texts are weak. A look is either a bare path, reached the way a user
 * would go, or a moment, which first brings the server into a state and then opens its page
 * directly. Findings only go into the text file; they do not fail the test.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Language } from '../../src/common/language.ts';
import { type Path, routes } from '../../src/navigation/routes.ts';
import { type Phone, test, until } from '../fixtures.ts';
import { smallTargets, weakTexts } from './measure.ts';
import { begin, extras, moments, type Setting, user, ways } from './pages.ts';

const { LOOK: folder, TEXT: text, LANGUAGE: language } = process.env;

/** Journeys look at the card table, and pictures to cut come from the album. */
const others: Path[] = ['/', '/game-view-gd', '/game-view-gd-replay', '/picture-cropper'];

const paths = (Object.keys(routes) as Path[]).filter((path) => !others.includes(path));
/**
 * Pairs of a name and a look. For a plain page both are the path; for a moment the look is an
 * object.
 */
const looks = [...paths.map((path) => [path, path] as const), ...Object.entries(moments)];
for (const [name, look] of looks)
  test(name, async ({ phone, control, world, baseURL }) => {
    await begin(control);
    const path = typeof look === 'string' ? look : look.path;
    if (typeof look !== 'string') await look.bring(control);
    await phone.startAs(user, control, { text: Number(text) });
    await phone.at('/main').waitFor({ state: 'attached' });
    await phone.tell('language', language as Language);
    if (typeof look === 'string')
      await open(phone, path, { world: control, home: `${new URL(baseURL!).origin}/~${world}` });
    else await phone.open(path, look.extra);
    await phone.at(path).waitFor();
    const shows = typeof look !== 'string' && look.shows;
    if (shows) await until(() => phone.shows(shows));
    await phone.page.waitForTimeout(2000); // what comes from the server, and fades in
    const file = join(folder!, name.replace('/', ''));
    await phone.page.screenshot({ path: `${file}.png` });
    const found = [...(await smallTargets(phone.page)), ...(await weakTexts(phone.page))];
    writeFileSync(`${file}.txt`, [...new Set(found)].join('\n'));
  });

/**
 * A step without a slash is a text to tap. Another path is opened first, with the steps of its
 * own, so the ways must not lead in a circle. The page's own path is opened with its extra, except
 * `/main`, which is there since the start. A page without an entry has itself as its only step.
 */
async function open(phone: Phone, path: Path, setting: Setting): Promise<void> {
  for (const step of ways[path] ?? [path]) {
    if (!step.startsWith('/')) await phone.top.getByText(step).last().tap();
    else if (step !== path) await open(phone, step as Path, setting);
    else if (path !== '/main') {
      const extra = extras[path];
      await phone.open(path, typeof extra === 'function' ? await extra(setting) : extra);
    }
  }
  await phone.at(path).waitFor();
}
