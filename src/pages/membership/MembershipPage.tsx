import type { ReactNode } from 'react';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';

/** The ground of all pages behind the one with the levels. */
export const MembershipPage = ({ title, children }: { title: string; children: ReactNode }) => (
  <KtScaffold
    appBar={<KtAppBar title={title} bgColor="transparent" />}
    bgImage="assets/images/main/person_center/vip_intro/bg/light.jpg"
  >
    {children}
  </KtScaffold>
);
