import { KtRowButton } from '../../ui/display/KtButton.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { TeamMembers } from '../shared/matches/TeamMembers.tsx';
import columns from '../shared/ranks/columns.module.css';
import styles from './ItemViewByJudgeManagementSignIn.module.css';
import { type Phase, type Team, type TeamAction, teamActions, teamState } from './team_actions.ts';

type Options = {
  team: Team;
  index: number;
  phase: Phase;
  actions: Record<TeamAction, (team: Team) => unknown>;
};

const names: Record<TeamAction, string> = {
  signIn: '手动签到',
  cancelSignIn: '取消签到',
  abstain: '弃权',
  cancelRegister: '取消报名',
};

/**
 * A team at the door, and what a referee can do with it now. One tap lets it in, and other referees let teams in, too: so
 * no action comes to stand where another was a moment ago. Only the two that ask first share a place.
 */
export function ItemViewByJudgeManagementSignIn({ team, index, phase, actions }: Options) {
  const { text, color } = teamState(team);
  const possible = teamActions(team, phase);
  const button = (action: TeamAction) =>
    possible.includes(action) && (
      <KtRowButton
        text={names[action]}
        textSize={12}
        textWeight={action === 'abstain' ? 300 : 400}
        textColor={action === 'signIn' ? 'var(--gold)' : 'var(--text-soft)'}
        borderColor={action === 'signIn' ? 'var(--gold)' : 'var(--text-off)'}
        borderWidth={0.67}
        bgColor="transparent"
        height={28}
        onTap={() => actions[action](team)}
      />
    );
  return (
    <div className={`${columns.row} ${styles.row} ${index % 2 ? styles.odd : styles.even}`}>
      <KtText fontSize="small" color="var(--text-dim)">
        {team.team_id} 队
      </KtText>
      <TeamMembers members={team.team_members} hasRooms={false} />
      <div className={styles.state}>
        <KtText fontSize="small" color={color}>
          {text}
        </KtText>
        {button('cancelSignIn')}
      </div>
      <div className={styles.actions}>
        <div>{button('signIn')}</div>
        <div>
          {button('cancelRegister')}
          {button('abstain')}
        </div>
      </div>
    </div>
  );
}
