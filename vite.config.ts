import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin } from 'vite';
import { backend } from './dev/plugin.ts';
import { checkSettings } from './scripts/settings.mjs';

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

/** A release is built for production, whatever the shell says, and with all settings. Tests build with `--mode test`. */
const release: Plugin = {
  name: 'release',
  apply: (_, { command, mode }) => command === 'build' && mode === 'production',
  config() {
    checkSettings();
    process.env.NODE_ENV = 'production';
    return { envDir: false }; // a file of settings that somebody left here would change it unseen
  },
};

export default defineConfig({
  appType: 'mpa',
  plugins: [release, react(), backend(), compileAtOnce],
  server: { warmup: { clientFiles: ['src/main.tsx'] } },
  build: {
    target: 'chrome90',
    cssTarget: ['chrome90', 'firefox115', 'safari16'],
    modulePreload: { polyfill: false },
    license: { fileName: 'assets/code/PACKAGES.txt' },
    // What comes first stands alone, or it would break with the rest. All else that the first page needs is one file, where
    // later pages find their share of it; and what the main page adds to it.
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: 'first', test: /src\/first\.ts$/, priority: 4 },
            { name: 'launch', test: /src\/main\.tsx$/, priority: 2 },
            { name: 'main', test: /src\/pages\/home\/MainPage\.tsx$/, priority: 1 },
          ],
        },
      },
    },
  },
});
