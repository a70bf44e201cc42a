import { KtCell } from '../../../ui/display/KtCell.tsx';

/** One of the things that can be done for a venue or a zone. */
export const ManageCell = (options: { title: string; badge?: number; onTap: () => void }) => (
  <KtCell
    {...options}
    titleWidth={160}
    borderBottom
    linkSlot={<img src="assets/images/main/scene_module/icon_arrow_forward_blue.png" alt="" height={12} />}
  />
);
