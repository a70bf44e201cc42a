import columns from './columns.module.css';
import { ListTitle } from './ListTitle.tsx';

/** Stands above the names, which pictures and perhaps rooms go before. */
export const MembersTitle = ({ hasRooms = false, children }: { hasRooms?: boolean; children: string }) => (
  <ListTitle className={hasRooms ? columns.besideRooms : columns.besidePictures}>{children}</ListTitle>
);
