/** Cuts the font of the large figures out of Archivo: what score boards show and no more, in the weights from 500 to 800. */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import subsetFont from 'subset-font';

const here = (path) => new URL(path, import.meta.url);

export async function cutFigures() {
  const whole = await readFile(
    here('../node_modules/@fontsource-variable/archivo/files/archivo-latin-wght-normal.woff2'),
  );
  const figures = await subsetFont(whole, '0123456789:.%-NO ', {
    targetFormat: 'woff2',
    variationAxes: { wght: { min: 500, max: 800 } },
    keepFeatures: ['tnum'],
    noHinting: true,
  });
  await mkdir(here('../public/assets/fonts/'), { recursive: true });
  await writeFile(here('../public/assets/fonts/figures.woff2'), figures);
  console.log('figures cut');
}
