import { newerPatch } from './common/newer_patch.ts';
import { isInstalled } from './platform/index.ts';

// What breaks here, no patch repairs. So this piece is a file of its own that imports no other, and it needs nothing newer
// than the oldest web view. Where the app itself doesn't come, it is all there is.

/** It counts the start first. */
export const phone = isInstalled() ? import('./platform/capacitor_installer.ts') : undefined;

const { documentElement } = document;
const hasCome = () => document.querySelector('#root:empty') === null;

/**
 * Something broke. Whoever still reads the terms hasn't allowed any request, but without the app nobody can ask, and the
 * web site hears nothing of the user.
 */
async function onError(): Promise<void> {
  if (hasCome() || documentElement.className === 'mending') return;
  documentElement.className = 'mending';
  await mend().catch(() => {});
  documentElement.className = 'failed';
}
if (phone) addEventListener('error', onError);

/** Newer code begins at once: there is nothing that it could interrupt. */
async function mend(): Promise<void> {
  const { installer, beginAnew } = await phone!;
  const patch = await newerPatch(installer, true);
  if (!patch) return;
  await installer.patches!.load(patch);
  if (!hasCome()) await beginAnew();
}

if (!URL.canParse) await import('./app/older_browsers.ts').catch(() => {});
