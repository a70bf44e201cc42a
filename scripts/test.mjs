// npm test: everything that must hold, cheapest first. It stops at the first failure.
import { mkdtempSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { installChromium, installPackages, run } from './install.mjs';

installPackages();
installChromium();

/**
 * Both test runners write to this one path, so each report must be counted before the next step
 * replaces it.
 */
const report = join(mkdtempSync(join(tmpdir(), 'tests-')), 'report.json');
process.env.PLAYWRIGHT_JSON_OUTPUT_FILE = report;
/**
 * Ends in an open option: each step that spreads this adds the project's name as its value.
 */
const vitest = ['vitest', 'run', '--reporter=default', '--reporter=json', `--outputFile=${report}`, '--project'];

const steps = {
  types: ['tsc', '--noEmit'],
  linter: ['biome', 'check'],
  'unit tests': [...vitest, 'unit'],
  'browser tests': [...vitest, 'browser'],
  journeys: ['playwright', 'test', '--reporter=list,json'],
  build: ['vite', 'build', '--mode', 'test', '--logLevel', 'warn'],
  'Android package': ['--call', 'node scripts/android.mjs'],
};

let passed = 0;
let failed = 0;
/** Passed, but not at once: they are worth a look. */
const secondTries = [];
for (const [name, command] of Object.entries(steps)) {
  console.log(`\n── ${name}`);
  const succeeded = run('npx', ...command);
  // Comes before the check for success, so that a failed step's tests still enter the totals.
  if (/tests|journeys/.test(name)) count();
  if (succeeded) continue;
  // Types, linter and builds count no tests, so their failure makes 0 into 1; 3 counted failures
  // stay 3.
  failed ||= 1;
  console.error(`\nStopped: ${name} failed (npx ${command.slice(0, 2).join(' ')})`);
  break;
}
if (secondTries.length) console.log(`\nOnly at a second try:\n- ${secondTries.join('\n- ')}`);
console.log(`\n${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;

/**
 * Reads either runner's report: the fields of the other one are absent, and the empty defaults
 * make its loop do nothing.
 */
function count() {
  const {
    numPassedTests,
    numFailedTests,
    testResults = [],
    stats,
    suites = [],
  } = JSON.parse(readFileSync(report, 'utf8'));
  // With ?? a count of 0 stands, and stats is touched only in Playwright's report: 40 expected and
  // 2 flaky add 42.
  passed += numPassedTests ?? stats.expected + stats.flaky;
  failed += numFailedTests ?? stats.unexpected;
  for (const { status, fullName, failureMessages } of testResults.flatMap(({ assertionResults }) => assertionResults))
    if (status === 'passed' && failureMessages.length) secondTries.push(fullName);
  for (const { title, tests } of suites.flatMap(({ specs }) => specs))
    if (tests.some(({ status }) => status === 'flaky')) secondTries.push(title);
}
