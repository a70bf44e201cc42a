import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { backend } from './dev/plugin.ts';

export default defineConfig({
  appType: 'mpa',
  plugins: [react(), backend()],
  server: {
    warmup: { clientFiles: ['src/main.tsx'] },
    // Journeys look at the files as they were when they began.
    ...(process.env.STILL && { hmr: false, watch: null }),
  },
  build: { target: 'chrome111' },
});
