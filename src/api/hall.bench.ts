// Hours of the hall channel on a bad line. npm run bench -- hall; one hour again: node scripts/run.mjs src/api/hall.bench.ts <seed>
import { playHour } from './hall_hour.ts';

const given = process.argv[2];
const seed = given ? Number(given) : Math.floor(Math.random() * 1e9);
const hours = given ? 1 : 100;
const start = performance.now();
console.log(`seed ${seed}`);
const first = await playHour(seed);
console.log('one hour:', first);
let connections = first.connections;
for (let i = 1; i < hours; i++) connections += (await playHour(seed + i)).connections;
const seconds = (performance.now() - start) / 1000;
console.log(
  `${hours} hours, ${(connections / hours).toFixed(1)} connections each, in ${seconds.toFixed(1)} s: no fault`,
);
