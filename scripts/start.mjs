// npm start: the app and its development back end, with a phone to look at.
import { installPackages } from './install.mjs';

installPackages();
const { createServer } = await import('vite');
const server = await createServer();
await server.listen();
console.log(`\n  Pemvo is running. Open ${server.resolvedUrls.local[0]}dev/phone.html\n`);
