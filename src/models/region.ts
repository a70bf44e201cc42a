import { logger } from '../common/logger.ts';
import { type Field, int, lazy, type Model, map, record, text } from './fields.ts';

/** A province, one of its cities, or a district of a city. */
export type Province = {
  id: number | null;
  parent_id: number | null;
  name: string | null;
  city: Record<string, Province> | null;
  area: Record<string, Province> | null;
};
export const Province: Field<Province> = record({
  id: int,
  parent_id: int,
  name: text,
  city: map(lazy(() => Province)),
  area: map(lazy(() => Province)),
});

export type CityListData = Model<typeof CityListData>;
export const CityListData = record({ province: map(Province) });

/** One entry of the calling codes, under the letter of its group. */
export type CountryInfo = { tag: string; name: string; code: string };

type Code = number | null | undefined;
export type RegionCode = { province?: Code; city?: Code; area?: Code };
export type RegionString = { province?: string; city?: string; area?: string };

/** The regions of China. Their codes are the national ones (GB/T 2260), which the server stores too. */
export const RegionUtil = {
  getData: table<CityListData>('city_list'),

  /** The names of the codes, as far as the table knows them. */
  async getRegionStringByCode(code: RegionCode): Promise<RegionString | null> {
    const province = find((await RegionUtil.getData())?.province, code.province);
    if (!province?.name) return null;
    const city = find(province.city, code.city);
    const area = find(city?.area, code.area);
    return { province: province.name, city: city?.name ?? undefined, area: area?.name ?? undefined };
  },

  /** Where city and province are one, their name is shown once. */
  formatRegion({ province = '', city = '', area = '' }: RegionString, { split = false } = {}): string {
    return (province && province === city ? [city, area] : [province, city, area]).join(split ? ' ' : '');
  },
};

type Country = { name_cn?: string; province?: Record<string, { name_cn?: string }> };
const getCountries = table<Record<string, Country>>('country_list');

/** The place in somebody's identity document: the province where it is known, otherwise the country (ISO 3166-1). */
export async function getAreaNameByCountryList(country: Code, province?: Code): Promise<string | null> {
  const found = (await getCountries())?.[String(country)];
  return (found?.name_cn && found.province?.[String(province)]?.name_cn) ?? found?.name_cn ?? null;
}

const find = (regions: Record<string, Province> | null | undefined, code: Code) =>
  Object.values(regions ?? {}).find(({ id }) => id === code);

/**
 * A table that comes with the app, loaded once for all who ask; without it the answer is null, and the next one tries
 * again. It isn't decoded, as that would hold a phone up: a test checks the file instead.
 */
function table<T>(name: string): () => Promise<T | null> {
  let loading: Promise<T | null> | null = null;
  const load = async (): Promise<T | null> => {
    try {
      const reply = await fetch(`assets/data/${name}.json`);
      return await reply.json();
    } catch (e) {
      logger.warning(`no ${name}: `, e);
      loading = null;
      return null;
    }
  };
  return () => (loading ??= load());
}
