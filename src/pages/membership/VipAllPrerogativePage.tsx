import { HttpApi } from '../../api/http_api.ts';
import { VipLevel } from '../../common/enums.ts';
import type { Extra } from '../../navigation/routes.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { MembershipPage } from './MembershipPage.tsx';
import { VipAllPrerogative } from './VipAllPrerogative.tsx';

/** All that one level gives. */
export default function VipAllPrerogativePage({ extra: level }: { extra: Extra<'/vip-all-prerogative-page'> }) {
  usePolled(HttpApi.getVipInfo, { isCalm: true });
  return (
    <MembershipPage title={`${VipLevel.getVipName(level)}权益`}>
      <VipAllPrerogative level={level} />
    </MembershipPage>
  );
}
