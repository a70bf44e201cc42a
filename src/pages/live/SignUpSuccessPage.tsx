/*
 * Congratulates the members who have just been signed up and repeats title, time and place of the
 * match. The members come with the navigation, the facts from useMatch by the id beside them. The
 * flat list is cut into twos, and each two are drawn with the name of their group between them.
 * The order of the list therefore decides who stands beside whom, and in which room.
 */
import { startText } from '../../models/match_start.ts';
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { useView } from '../../navigation/hooks.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useMatch } from '../shared/matches/useMatch.ts';
import { addressText } from './format_facts.ts';
import { MatchFact } from './MatchFact.tsx';
import styles from './SignUpSuccessPage.module.css';

/** Who is in now, and where to be when. */
export default function SignUpSuccessPage({ extra }: { extra: Extra<'/sign-up-success-page'> }) {
  const { entry } = useView();
  const { matchId, members } = extra;
  const { title, matchMode, startTime, address } = useMatch(matchId);
  // Rounds up, so an odd member gets a pair of their own: four members make slices 0–2 and 2–4,
  // three make a two and a one, a single player makes one slice with one entry. No members make no
  // pairs. Below, `second` is undefined in a short pair, and the group name goes with it.
  const pairs = Array.from({ length: Math.ceil(members.length / 2) }, (_, i) => members.slice(2 * i, 2 * i + 2));
  return (
    <KtScaffold
      appBar={<KtAppBar title="报名成功" />}
      bottomNavigationBar={<KtFootButton text="完成" onTap={() => entry.close()} />}
    >
      <div className={styles.page}>
        <KtText fontSize={24} fontWeight={600} color="var(--gold)" textAlign="center" marginBottom={12}>
          恭喜报名成功！
        </KtText>
        {pairs.map(([first, second], i) => (
          <div key={first.uid} className={styles.team}>
            <Member member={first} />
            {second && (
              <>
                <KtText className={styles.group} fontSize="small" color="var(--text-soft)">
                  {groupName(pairs.length, i)}
                </KtText>
                <Member member={second} />
              </>
            )}
          </div>
        ))}
        <div className={styles.facts}>
          <MatchFact label="参与比赛" value={title ?? '--'} />
          <MatchFact label="比赛时间" value={startText(matchMode, startTime)} />
          <MatchFact label="比赛地点" value={addressText(address)} />
        </div>
      </div>
    </KtScaffold>
  );
}

/**
 * The name may take three lines, so that a long one has room under its small picture.
 */
const Member = ({ member: { icon, name } }: { member: SingUpTeammateInfo }) => (
  <div className={styles.member}>
    <KtImage src={icon} avatarMode width={53.33} height={53.33} borderWidth={1} borderColor="var(--gold)" />
    <KtText fontSize="text" maxLines={3} textAlign="center">
      {name}
    </KtText>
  </div>
);

/**
 * Goes by the number of pairs, not by the type of the match: two pairs are taken for the open and
 * the closed room, in this order.
 */
function groupName(count: number, index: number): string {
  if (count === 1) return '同组';
  // From three pairs on they are numbered from 1, so index 0 of 3 reads "同组1".
  return count === 2 ? ['开室', '闭室'][index] : `同组${index + 1}`;
}
