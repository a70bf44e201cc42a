// The journeys' own server: its worlds live in memory, and no page reloads because somebody edits a file meanwhile.
import { createServer } from 'vite';

process.env.WORLDS = '';
const server = await createServer({
  cacheDir: 'node_modules/.vite/journeys',
  server: { hmr: false, watch: null },
});
await server.listen();
console.log(server.resolvedUrls.local[0]);
