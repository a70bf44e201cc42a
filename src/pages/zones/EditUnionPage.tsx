/*
 * Feeds the shared edit form with one zone, whose id comes as extra: it loads the details, and on
 * sending renames the form's ids to the request's field names, with 0 for a missing background.
 */
import { HttpApi } from '../../api/http_api.ts';
import { useZone } from '../shared/circles/circles.ts';
import { EditDataLayout } from '../shared/circles/EditDataLayout.tsx';

export default function EditUnionPage({ extra: unionId }: { extra: number }) {
  return (
    <EditDataLayout
      kind="赛区"
      circle={useZone(unionId)}
      load={() => HttpApi.getUnionDetail(unionId)}
      send={({ provinceId, cityId, areaId, backgroundId, ...edited }) =>
        HttpApi.editUnion({
          union_id: unionId,
          ...edited,
          province_id: provinceId,
          city_id: cityId,
          area_id: areaId,
          background_id: backgroundId ?? 0,
        })
      }
    />
  );
}
