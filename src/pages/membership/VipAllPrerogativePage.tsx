/*
 * Shows the rights of the one level that the route carries, without a limit on their number.
 */
import { VipLevel } from '../../common/enums.ts';
import type { Extra } from '../../navigation/routes.ts';
import { MembershipPage } from './MembershipPage.tsx';
import { useVipInfo } from './useVipInfo.ts';
import { VipAllPrerogative } from './VipAllPrerogative.tsx';

/** All that one level gives. */
export default function VipAllPrerogativePage({ extra: level }: { extra: Extra<'/vip-all-prerogative-page'> }) {
  // Nothing is taken from the result here: `VipAllPrerogative` reads the rights from the holder.
  useVipInfo();
  return (
    <MembershipPage title={`${VipLevel.getVipName(level)}权益`}>
      <VipAllPrerogative level={level} />
    </MembershipPage>
  );
}
