/*
 * Checks the region and country look-ups against the real JSON files under `public`, with `fetch`
 * replaced by a mock that reads from disk. Each test gets a newly imported `region`, because the
 * module keeps a loaded table for as long as it lives. The static import supplies just types and
 * the `CityListData` decoder, which don't depend on that cache.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { decode } from './fields.ts';
import { CityListData, type RegionCode, type RegionString } from './region.ts';

/**
 * A new `Response` for each call, since a body can be read only once.
 */
const files = vi.fn(async (path: string) => new Response(readFileSync(`public/${path}`)));
let region: typeof import('./region.ts');

beforeAll(() => {
  vi.stubGlobal('fetch', files);
  // Vitest runs a function returned from `beforeAll` as the teardown.
  return vi.unstubAllGlobals;
});
beforeEach(async () => {
  // Must precede the import, which would otherwise return the cached module with its tables
  // already loaded.
  vi.resetModules();
  files.mockClear();
  region = await import('./region.ts');
});

test('in the table every province has cities, and every city has at least one district to choose', async () => {
  const json = JSON.parse(readFileSync('public/assets/data/city_list.json', 'utf8'));
  const provinces = Object.values(decode(CityListData, json).province ?? {});
  expect(provinces).toHaveLength(34);
  for (const province of provinces) {
    const cities = Object.values(province.city ?? {});
    expect(cities, province.name!).not.toHaveLength(0);
    for (const city of cities) {
      expect(city.parent_id).toBe(province.id);
      const areas = Object.values(city.area ?? {});
      expect(areas, city.name!).not.toHaveLength(0);
      for (const area of areas) expect(area).toMatchObject({ parent_id: city.id, name: expect.stringMatching(/./) });
    }
  }
});

test.each<[RegionCode, RegionString | null]>([
  [
    { province: 320000, city: 320100, area: 320106 },
    { province: '江苏省', city: '南京市', area: '鼓楼区' },
  ],
  [
    { province: 320000, city: 320100 },
    { province: '江苏省', city: '南京市' },
  ],
  [{ province: 320000, city: 330100, area: 330102 }, { province: '江苏省' }], // Hangzhou lies elsewhere
  [{ province: 1 }, null],
  [{}, null],
])('names of %o', async (codes, names) => {
  // `toEqual` ignores undefined properties, so an unknown city or area may be left out of the
  // expected names.
  expect(await region.RegionUtil.getRegionStringByCode(codes)).toEqual(names);
});

test.each<[RegionString, string, string]>([
  [{ province: '江苏省', city: '南京市', area: '鼓楼区' }, '江苏省南京市鼓楼区', '江苏省 南京市 鼓楼区'],
  [{ province: '北京市', city: '北京市', area: '东城区' }, '北京市东城区', '北京市 东城区'],
  [{ province: '江苏省', city: '南京市' }, '江苏省南京市', '江苏省 南京市 '],
])('%o in one line', (names, joined, split) => {
  expect(region.RegionUtil.formatRegion(names)).toBe(joined);
  // A missing area still counts as an empty part, hence the trailing space in the third row.
  expect(region.RegionUtil.formatRegion(names, { split: true })).toBe(split);
});

test.each([
  [156, 320000, '江苏省'],
  [156, 1, '中国'],
  [156, undefined, '中国'],
  [702, undefined, '新加坡'],
  [999, 320000, null],
  [null, null, null],
])('country %s, province %s: %s', async (country, province, name) => {
  // An unknown province falls back to the country's name, but an unknown country gives null
  // whatever the province.
  expect(await region.getAreaNameByCountryList(country, province)).toBe(name);
});

test('all who ask at first share one load, and after a failure the next one loads again', async () => {
  const { getData } = region.RegionUtil;
  // Fails one call only: both callers await that single promise, and its failure clears the cache
  // for the next pair.
  files.mockRejectedValueOnce(new TypeError('no network'));
  expect(await Promise.all([getData(), getData()])).toEqual([null, null]);
  expect(files).toHaveBeenCalledTimes(1);
  const [first, second] = await Promise.all([getData(), getData()]);
  // Identity, not equality: both hold the same parsed object.
  expect(first?.province).toBe(second?.province);
  expect(files).toHaveBeenCalledTimes(2);
});
