// What the Android host reads about the app: `npm run package` writes it into the package.
export const appId = 'com.pemvo.app';
export const appName = 'Pemvo';
export const webDir = 'android/build/web'; // its own, so that no other build gets into a package
export const backgroundColor = '#141619';
export const loggingBehavior = 'none'; // it would tell every call with all that it carries, the login too
export const android = { webContentsDebuggingEnabled: false };
export const plugins = {
  SystemBars: { style: 'DARK' },
  // Servers made for apps don't allow web pages of other origins, and the app's own is none of theirs.
  CapacitorHttp: { enabled: true },
  LiveUpdate: {
    publicKey: process.env.VITE_PATCH_PUBLIC_KEY ?? '', // with none, no patch has a valid signature
    readyTimeout: 30_000, // for a new patch to show its main page, on a slow phone with a slow line
    autoDeleteBundles: true,
  },
};
