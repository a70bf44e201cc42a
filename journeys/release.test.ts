/*
 * Runs the package and patch scripts as real processes and reads what they complain of. The tests
 * supply complete settings and change them piece by piece, so that a complaint can be traced to
 * one cause. Answers of the web site are put in by replacing `fetch` within the child process.
 * Most of the cases end in a refusal, and the patterns cover the whole message, so a stray second
 * line fails, too. One test leaves the scripts aside and runs the README's own commands in a
 * shell.
 */
import { spawnSync } from 'node:child_process';
import { generateKeyPairSync, sign } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { expect, test } from './fixtures.ts';

/**
 * One pair serves the whole file: the public half goes into the settings, the private half is
 * written to disk by the tests that sign.
 */
const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 });
const key = publicKey.export({ type: 'spki', format: 'der' }).toString('base64');
const settings = {
  VITE_API_HOST: 'api.example.com:8443',
  VITE_WEB_HOST: 'www.example.com',
  VITE_PATCH_PUBLIC_KEY: key,
  VITE_WECHAT_ID: '',
  VITE_CRASH_REPORT_URL: 'https://crashes.example.com/pemvo',
};

/**
 * A name, followed by values that must be refused for it. The type admits only names that
 * `settings` has. The last two keys are made from the good one: one lacks its last eight
 * characters, the other has its first capital letter replaced by a sign that isn't in the standard
 * base64 alphabet.
 */
const wrong: [keyof typeof settings, ...string[]][] = [
  ['VITE_API_HOST', '', 'https://api.example.com', 'api.example.com/', 'api.example.com/v1', 'api.example.com '],
  ['VITE_WEB_HOST', '', 'www example.com'],
  ['VITE_PATCH_PUBLIC_KEY', '', 'abc', key.slice(0, -8), key.replace(/[A-Z]/, '-')],
  ['VITE_WECHAT_ID', '0123456789abcdef'],
  ['VITE_CRASH_REPORT_URL', 'crashes.example.com'],
];

/**
 * Later entries win: `changes` over `settings`, and both over the machine's own environment. Only
 * the error output comes back.
 */
const refusal = (command: string, changes: object) =>
  String(spawnSync('node', [`scripts/${command}.mjs`], { env: { ...process.env, ...settings, ...changes } }).stderr);

test('package and patch are refused with one sentence where a setting is wrong, before anything is built', () => {
  const itsOwn = { package: /^ANDROID_HOME must .*\.\n$/, patch: /^PEMVO_PATCH_KEY must .*\.\n$/ };
  for (const [command, complaint] of Object.entries(itsOwn)) {
    const none = { ANDROID_HOME: '', PEMVO_PATCH_KEY: '' };
    expect(refusal(command, none)).toMatch(complaint);
    // `none` stays in force, so two things are wrong at once. The message has to name the setting,
    // which shows that settings are looked at before the command's own variable.
    for (const [name, ...values] of wrong)
      for (const value of values)
        expect(refusal(command, { ...none, [name]: value }), `${name}=${value}`).toMatch(
          new RegExp(`^${name} must be [^\n]+\\.\n$`),
        );
  }
});

/** What the web site answers where the last patch stands. */
const site = (answer: string) => ({
  NODE_OPTIONS: `--import=data:text/javascript,globalThis.fetch=async(url)=>${encodeURIComponent(answer)}`,
});

test('no package comes out under a version that has patches already: phones would run them in its place', () => {
  // `site` loads a small module ahead of the script, which replaces `fetch`. Its text is encoded
  // because spaces or quotes would break up NODE_OPTIONS. The answer is an expression that is
  // evaluated at every call with `url` in reach. ANDROID_HOME only has to get past its own check
  // here.
  const build = (answer: string) => refusal('package', { ANDROID_HOME: '.', ...site(answer) });
  expect(build('Response.json({number:1798761600})')).toMatch(/^Raise the version .*\.\n$/);
  // A failed request, JSON without content and a page of HTML say nothing about patches. They must
  // not pass for "there is none"; the script asks to be told instead.
  for (const silence of ['Response.error()', 'Response.json(null)', 'new Response("<html>")'])
    expect(build(silence)).toMatch(/^PEMVO_LAST_PATCH must .* 0 where there is none yet.*\.\n$/);
});

test('a patch is refused that was signed with another key than the last one', () => {
  const PEMVO_PATCH_KEY = test.info().outputPath('key.pem');
  writeFileSync(PEMVO_PATCH_KEY, privateKey.export({ type: 'pkcs8', format: 'pem' }));
  // With a new pair of keys the project knows no better: what the old one has signed gives it away.
  const lost = generateKeyPairSync('rsa', { modulusLength: 2048 }).privateKey;
  const signature = sign('sha256', Buffer.from('the last patch'), lost).toString('base64');
  // Either sign is enough by itself: a key that isn't ours, or a signature that ours doesn't fit.
  for (const offer of [{ key: 'MIIB' }, { signature }]) {
    const answer = site(`Response.json(${JSON.stringify({ number: 1798761600, ...offer })})`);
    expect(refusal('patch', { PEMVO_PATCH_KEY, ...answer })).toMatch(/^No phone .* signed patch 1798761600\.\n$/);
  }
  // No phone took that one, and this key mends it. Without room, nothing is built.
  const mend = site(`Response.json(${JSON.stringify({ number: 1798761600, key, signature })})`);
  // Here the named key is ours and only the signature is foreign. That the script gets as far as
  // missing its temporary folder proves that it didn't refuse.
  expect(refusal('patch', { PEMVO_PATCH_KEY, ...mend, TMPDIR: '/nowhere' })).toMatch(/ENOENT.*'\/nowhere/);
});

test('the README makes a key only where there is none', () => {
  const commands = readFileSync('README.md', 'utf8')
    .match(/^.*openssl .*$/gm)!
    .join('\n');
  // Files that are there, and the openssl commands that may then run. With key.pem alone only the
  // public half is derived from it; once patch_key.pub exists nothing runs, even if key.pem is
  // missing.
  for (const [files, made] of [
    [[], 'genrsa rsa '],
    [['key.pem'], 'rsa '],
    [['patch_key.pub'], ''],
    [['key.pem', 'patch_key.pub'], ''],
  ] as const) {
    const cwd = test.info().outputPath(`with ${files.join(' and ')}`);
    mkdirSync(cwd);
    for (const file of files) writeFileSync(`${cwd}/${file}`, '');
    // A shell function takes the place of openssl and prints its first argument and a space. With
    // no files, `genrsa` and then `rsa` leave "genrsa rsa ", and no key is made.
    const shell = spawnSync('sh', ['-c', `openssl() { printf '%s ' "$1"; }\n${commands}`], { cwd });
    expect(String(shell.stdout), cwd).toBe(made);
  }
});

test('packages say which key signs their patches, from the first one on, and that their version is taken', () => {
  const PEMVO_PATCH_KEY = test.info().outputPath('key.pem');
  writeFileSync(PEMVO_PATCH_KEY, privateKey.export({ type: 'pkcs8', format: 'pem' }));
  /** The site has no patch, or none any more. */
  const withoutPatch = (packageKey: string) =>
    site(`new Response('{"key":"${packageKey}"}',{status:url.endsWith('key.json')?200:404})`);
  const patch = (changes: object) => refusal('patch', { PEMVO_PATCH_KEY, ...changes });
  // The site answers for key.json but has no patch, so the key that the package named decides. The
  // message must say where that key was found.
  expect(patch(withoutPatch('MIIB'))).toMatch(/^No phone would take .* in https:.*\/1\.0\.0\/key\.json\.\n$/);
  expect(patch(site('new Response("",{status:404})'))).toMatch(/^No phone would look for .*\.\n$/);
  const other = generateKeyPairSync('rsa', { modulusLength: 2048 }).publicKey.export({ type: 'spki', format: 'pem' });
  // The site can't be reached and the last patch is given as 0, which leaves the project's own key
  // to compare with.
  const silent = { ...site('Response.error()'), PEMVO_LAST_PATCH: '0', VITE_PATCH_PUBLIC_KEY: other };
  expect(patch(silent)).toMatch(/^No phone would take .* in patch_key\.pub\.\n$/);
  // Packages that are older than that file have patches, too.
  const onlyPatch = site("url.endsWith('key.json')?new Response('',{status:404}):Response.json({number:1798761600})");
  // Spread after `silent`, `onlyPatch` replaces its NODE_OPTIONS and keeps the rest, so the site
  // now answers with a patch but without key.json.
  expect(patch({ ...silent, ...onlyPatch })).toMatch(
    /^No phone would take .* in patch_key\.pub, .* patch 1798761600\.\n$/,
  );
  // The key is the right one and there is no patch, yet the version counts as taken, because
  // key.json exists for it.
  expect(refusal('package', { ANDROID_HOME: '.', ...withoutPatch(key) })).toMatch(/^Raise the version .*\.\n$/);
});
