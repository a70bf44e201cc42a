import { type Field, int, lazy, map, record, text } from './fields.ts';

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

export const CityListData = record({ province: map(Province) });

/** One entry of the calling codes, under the letter of its group. */
export type CountryInfo = { tag: string; name: string; code: string };
