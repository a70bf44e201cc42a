import { phone } from './first.ts';
import { confirmedKey } from './platform/index.ts';

// A launch that never ends lets nothing else run. So a patch that hasn't proved itself waits here until its start is counted;
// all others begin at once. It can't wait in the first piece itself: what counts the starts needs that one.
const patch = import.meta.env.VITE_PATCH;
if (patch && localStorage.getItem(confirmedKey) !== patch) await phone?.then(({ begun }) => begun).catch(() => {});
