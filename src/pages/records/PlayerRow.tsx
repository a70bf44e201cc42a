import type { ReactNode } from 'react';
import { RealAuth } from '../../common/enums.ts';
import type { SearchTeammateData } from '../../models/users.ts';
import { TeammateCard } from '../shared/people/TeammateCard.tsx';

type Options = {
  uid: number | null;
  player: Pick<SearchTeammateData, 'tel' | 'mnick' | 'micon' | 'real_auth'>;
  children?: ReactNode;
};

/** A frequent teammate, or somebody who could be one: by the nickname, as there is no match that would show real names. */
export const PlayerRow = ({ uid, player: { tel, mnick, micon, real_auth }, children }: Options) => (
  <TeammateCard
    teammate={{ uid: uid ?? 0, phone: tel ?? '--', name: mnick ?? '--', icon: micon, isCaptain: false }}
    isVerified={real_auth === RealAuth.proved}
    avatarSize={40}
    bgColor="var(--card)"
  >
    {children}
  </TeammateCard>
);
