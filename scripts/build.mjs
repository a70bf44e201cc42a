// npm run build: the app for browsers, in the folder dist.
import { installPackages, run } from './install.mjs';

installPackages();
process.exitCode = run('npx', 'vite', 'build') ? 0 : 1;
