import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin } from 'vite';
import { backend } from './dev/plugin.ts';

/** Chromium then compiles the first file while it loads, and not each function when it is first called. */
const compileAtOnce: Plugin = {
  name: 'compile-at-once',
  generateBundle: {
    order: 'post', // the comment counts only where nothing stands before it
    handler(_, files) {
      for (const file of Object.values(files))
        if (file.type === 'chunk' && file.name === 'launch') file.code = `//# allFunctionsCalledOnLoad\n${file.code}`;
    },
  },
};

/** Without these a release would ask nobody, or never take a patch, on every phone at once. Tests build with `--mode test`. */
const needSettings: Plugin = {
  name: 'need-settings',
  apply: (_, { command, mode }) => command === 'build' && mode === 'production',
  config() {
    const missing = ['VITE_API_HOST', 'VITE_WEB_HOST', 'VITE_PATCH_PUBLIC_KEY'].filter((name) => !process.env[name]);
    if (!missing.length) return;
    console.error(`A release can't be built without ${new Intl.ListFormat('en').format(missing)}.`);
    process.exit(1); // an error would bury the sentence under its stack
  },
};

export default defineConfig({
  appType: 'mpa',
  plugins: [needSettings, react(), backend(), compileAtOnce],
  server: { warmup: { clientFiles: ['src/main.tsx'] } },
  build: {
    target: 'chrome111',
    modulePreload: { polyfill: false },
    license: { fileName: 'assets/code/PACKAGES.txt' },
    // All that the first page needs is one file, where later pages find their share of it; and what the main page adds to it.
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: 'launch', test: /src\/main\.tsx$/, priority: 2 },
            { name: 'main', test: /src\/pages\/home\/MainPage\.tsx$/, priority: 1 },
          ],
        },
      },
    },
  },
});
