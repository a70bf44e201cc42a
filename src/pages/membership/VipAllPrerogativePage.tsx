import { VipLevel } from '../../common/enums.ts';
import type { Extra } from '../../navigation/routes.ts';
import { MembershipPage } from './MembershipPage.tsx';
import { VipAllPrerogative } from './VipAllPrerogative.tsx';

/** All that one level gives. */
export default function VipAllPrerogativePage({ extra: level }: { extra: Extra<'/vip-all-prerogative-page'> }) {
  return (
    <MembershipPage title={`${VipLevel.getVipName(level)}权益`}>
      <VipAllPrerogative level={level} />
    </MembershipPage>
  );
}
