import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { read } from '../../state/holder.ts';
import { VipInfoProvider } from '../../state/vip.ts';
import { usePolled } from '../../ui/useLoaded.ts';

/** Keeps up to date what the pages of the membership show. Only where none of it is known yet, somebody waits for it. */
export function useVipInfo() {
  const [isMissing] = useState(() => !read(VipInfoProvider).isKnown);
  return usePolled(HttpApi.getVipInfo, { isCalm: true, overlay: isMissing, toast: isMissing });
}
