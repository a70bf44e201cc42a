/*
 * Draws a poster of one player's career from a card that is already loaded, so it has neither
 * state nor requests. The frame and the foot with the app's code come from the shared poster
 * parts, and the small components below draw the heading's lines, the place and the three figures.
 * Values the card lacks are mostly replaced by a placeholder before they are drawn.
 */
import { nameInRankings, type UserHonorRankData } from '../../models/users.ts';
import { IdIcon } from '../../ui/display/icons.tsx';
import { KtFigures } from '../../ui/display/KtFigures.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { BottomAppInfo, PosterFrame } from '../../ui/share/poster.tsx';
import styles from './KtShareHonorDialog.module.css';

/**
 * `priorityShowRealName` goes to `nameInRankings` just as on the career page, so poster and page
 * show the same name.
 */
type Options = { card: UserHonorRankData; priorityShowRealName: boolean };

/** A player's career, to show to friends. */
export const KtShareHonorDialog = ({ card, priorityShowRealName }: Options) => (
  <PosterFrame isPlain>
    <div className={styles.card}>
      <KtImage
        src={card.icon}
        avatarMode
        width={100}
        height={100}
        borderWidth={1}
        borderColor="var(--gold)"
        boxShadow="0 4px 16px #0008"
      />
      <div className={styles.id}>
        <IdIcon size={16} color="var(--text-dim)" />
        <KtText color="var(--text-soft)" fontSize="text">
          {card.uid ?? '--'}
        </KtText>
      </div>
      <div className={styles.name}>
        <KtText fontSize={20} fontWeight={600} textAlign="center" isFitting>
          {nameInRankings(card, priorityShowRealName)}
        </KtText>
      </div>
      <div className={styles.heading}>
        <Rule />
        <KtText color="var(--gold)" fontSize={17} fontWeight={600}>
          生涯数据
        </KtText>
        <Rule />
      </div>
      <Rank rank={card.rank ?? 0} />
      <div className={styles.figures}>
        <Figure label="积分">{card.points}</Figure>
        <Figure label="总胜率">{card.win_rate || '0.00%'}</Figure>
        <Figure label="头游率">{card.first_rate || '0.00%'}</Figure>
      </div>
      <div className={styles.foot}>
        <BottomAppInfo hasCode />
      </div>
    </div>
  </PosterFrame>
);

/**
 * Stands on both sides of the heading. The empty `alt` keeps screen readers from announcing a mere
 * ornament.
 */
const Rule = () => <img src="assets/images/common/share/data_line.png" alt="" width={71} height={3} />;

/**
 * 0 means no place, and a null rank has become 0 by then: both show two dashes, while 12 shows as
 * NO. and 12 in larger figures.
 */
const Rank = ({ rank }: { rank: number }) => (
  <div className={styles.rank}>
    <KtText color="var(--text-dim)" fontSize="text">
      积分排名:
    </KtText>
    {rank === 0 ? (
      <KtFigures fontSize={24}>--</KtFigures>
    ) : (
      <>
        <KtFigures fontSize={18}>NO.</KtFigures>
        <KtFigures fontSize={28}>{rank}</KtFigures>
      </>
    )}
  </div>
);

/**
 * Null is allowed because the points are handed on as they come. The two rates have been given
 * 0.00% beforehand if they were null or empty.
 */
const Figure = ({ label, children }: { label: string; children: string | number | null }) => (
  <div className={styles.figure}>
    <KtFigures fontSize={20}>{children}</KtFigures>
    <KtText color="var(--text-dim)" fontSize="small">
      {label}
    </KtText>
  </div>
);
