/*
 * Loads a list of pictures and shows it as a grid that can't be expanded, so at most four are
 * seen. The title leads to the rest.
 */
import { HttpApi } from '../../api/http_api.ts';
import { Room } from '../../ui/display/Room.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { ItemViewByWonderfulFreeze } from './ItemViewByWonderfulFreeze.tsx';

/** The newest pictures of the tournaments. */
export function WonderfulFreeze({ width }: { width: number }) {
  const { data: pictures, isComing } = useLoaded(HttpApi.getWonderfulListByImage, { memory: 'highlights' });
  // Keeps the room for two rows and a title: a width of 340 gives about 217.
  if (!pictures) return isComing && <Room height={0.56 * width + 27} marginBottom={25} />;
  if (!pictures.length) return null;
  return (
    <div style={{ marginBottom: 8.33 }}>
      <ItemViewByWonderfulFreeze title="精彩定格" imageList={pictures} width={width} needSkip />
    </div>
  );
}
