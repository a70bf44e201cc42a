/*
 * Draws the honours that come with the route and asks the server for nothing. The page sorts them
 * into obtained and not yet obtained, and each becomes a tile with icon, name and description. The
 * bar is built from two texts, so that the player's name and the fixed words can be laid out
 * apart.
 */
import { isYes } from '../../common/enums.ts';
import { extractTextData } from '../../common/format.ts';
import { HonorType } from '../../common/honors.ts';
import type { HonorList } from '../../models/users.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtRichText, KtText } from '../../ui/display/KtText.tsx';
import { keyOf } from '../../ui/keys.ts';
import styles from './HonorWallPage.module.css';

/** All honours of a player, those obtained before the others. */
export default function HonorWallPage({ extra: { honorList, userName } }: { extra: Extra<'/honor-wall-page'> }) {
  const isObtained = ({ status }: HonorList) => isYes(status);
  // Two filters with opposite tests, so each honour lands in exactly one half and keeps its order
  // there: A (open), B (obtained), C (obtained) becomes B, C, A. The list from the route is left
  // unchanged.
  const honors = [...honorList.filter(isObtained), ...honorList.filter((honor) => !isObtained(honor))];
  return (
    <KtScaffold appBar={<KtAppBar center={<Title userName={userName} />} />}>
      <div className={styles.wall}>
        {honors.map((honor) => (
          <ItemViewByHonorWall key={keyOf(honor)} {...honor} />
        ))}
      </div>
    </KtScaffold>
  );
}

/** A long name is cut, and what the page is stays. */
const Title = ({ userName }: { userName: string }) => (
  <>
    <KtText fontSize="title" fontWeight={600} color="var(--text)">
      {userName}
    </KtText>
    <KtText className={styles.title} fontSize="title" fontWeight={600} color="var(--text)">
      {userName ? '的荣誉墙' : '荣誉墙'}
    </KtText>
  </>
);

/**
 * The icon depends on `status` as well as on the honour. The description is cut into pieces, and
 * those marked `isLight` turn gold; a null description counts as empty text.
 */
const ItemViewByHonorWall = ({ honor_id, status, desc }: HonorList) => (
  <div className={styles.honor}>
    <img src={HonorType.getIcon(honor_id, status)} alt="" />
    <KtText color="var(--text)" fontSize="text" fontWeight={500}>
      {HonorType.getName(honor_id)}
    </KtText>
    <KtRichText
      className={styles.text}
      fontSize={11}
      color="var(--text-dim)"
      spans={extractTextData(desc ?? '').map(({ text, isLight }) => ({
        text,
        color: isLight ? 'var(--gold)' : undefined,
      }))}
    />
  </div>
);
