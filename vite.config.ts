import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { backend } from './dev/plugin.ts';

export default defineConfig({
  appType: 'mpa',
  plugins: [react(), backend()],
  server: { warmup: { clientFiles: ['src/main.tsx'] } },
  build: {
    target: 'chrome111',
    // All that the first page needs is one file, where later pages find their share of it.
    rolldownOptions: { output: { codeSplitting: { groups: [{ name: 'launch', test: /src\/main\.tsx$/ }] } } },
  },
});
