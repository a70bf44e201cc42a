export type Region = { provinceId: number; cityId: number; areaId: number; address: string };

/** What people decide about a venue or a zone. */
export type EditDataModel = Region & {
  title: string;
  memo: string;
  image: string;
  background: string;
  /** Null until there is one to choose. */
  backgroundId: number | null;
};

/** As the server takes it for a venue: with all codes as texts. */
export const venueFields = ({ provinceId, cityId, areaId, backgroundId, ...venue }: EditDataModel) => ({
  ...venue,
  province_id: String(provinceId),
  city_id: String(cityId),
  area_id: String(areaId),
  background_id: String(backgroundId ?? 0),
});
