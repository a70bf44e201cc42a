/*
 * Draws the own team as a card: number and name where the match has team names, then its members.
 * Four-person teams are split into two rooms by their order in `groups`; otherwise one or two
 * members stand alone. The caller can hang a tag on each picture through tagOf.
 */
import type { ReactNode } from 'react';
import type { PBLiveMatchGroupData, PBLiveMatchTeamData } from '../../net/generated/messages.ts';
import { KtName, KtText } from '../../ui/display/KtText.tsx';
import type { GameModel } from '../model/game_model.ts';
import { HeadPicture } from './HeadPicture.tsx';
import styles from './TeamCard.module.css';

type Member = PBLiveMatchGroupData;
type Options = {
  model: GameModel;
  team: PBLiveMatchTeamData;
  /** What lies on the lower edge of a member's picture. */
  tagOf?: (member: Member) => ReactNode;
};

/** The own team and its members. */
export function TeamCard({ model, team: { teamid, teamName, groups }, tagOf }: Options) {
  // This decides on the heading and also on the second member outside four-person teams. Without
  // team names only the first group is shown, with them the first and the last. A single group is
  // both, yet the filter lets it through just once.
  const hasName = model.isHasTeamName();
  const show = (member: Member) => <TeamMember key={member.uid} {...member} tag={tagOf?.(member)} />;
  return (
    <div className={styles.card}>
      {hasName && (
        <div>
          <KtText fontSize={18} fontWeight={700}>
            <i>- </i>
            {teamid}队<i> -</i>
          </KtText>
          <KtText fontSize={10} fontWeight={300} color="#ababab" maxLines={2} lineHeight={1.2}>
            {teamName}
          </KtText>
        </div>
      )}
      {model.isFourTeamMatch() ? (
        <>
          <Room picture="open_room">{groups.slice(0, 2).map(show)}</Room>
          <Room picture="close_room">{groups.slice(2, 4).map(show)}</Room>
        </>
      ) : (
        groups.filter((_, i) => i === 0 || (hasName && i === groups.length - 1)).map(show)
      )}
    </div>
  );
}

/**
 * The members come before the picture that names their room.
 */
const Room = ({ picture, children }: { picture: string; children: ReactNode }) => (
  <div className={styles.room}>
    {children}
    <img src={`assets/images/gameGd/common/${picture}.png`} alt="" />
  </div>
);

/**
 * Without tagOf the tag is undefined, and its box is left out altogether.
 */
const TeamMember = ({ icon, name, tag }: Member & { tag: ReactNode }) => (
  <div className={styles.member}>
    <div className={styles.head}>
      <HeadPicture icon={icon} size={44} />
      {tag && <div className={styles.tag}>{tag}</div>}
    </div>
    <KtName fontSize={10.5} fontWeight={300} color="#c2c2c2">
      {name}
    </KtName>
  </div>
);
