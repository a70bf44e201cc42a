import { HttpApi } from '../../api/http_api.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { useZone } from '../shared/circles/circles.ts';
import { EditDataLayout } from '../shared/circles/EditDataLayout.tsx';

export default function EditUnionPage({ extra: unionId }: { extra: number }) {
  const view = useView();
  const request = useUserRequest();
  return (
    <EditDataLayout
      kind="赛区"
      circle={useZone(unionId)}
      onSubmit={({ provinceId, cityId, areaId, backgroundId, ...zone }) =>
        void request(async () => {
          await HttpApi.editUnion({
            union_id: unionId,
            ...zone,
            province_id: provinceId,
            city_id: cityId,
            area_id: areaId,
            background_id: backgroundId ?? 0,
          });
          KtToast.showToast('修改成功');
          view.entry.close();
        })
      }
    />
  );
}
