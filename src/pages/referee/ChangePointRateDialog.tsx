/*
 * Asks for one team and a percentage, and hands both to the caller once the percentage is valid.
 * The dialog's content keeps the chosen team and the typed text as its own state; nothing leaves
 * it until the button is tapped. A refused entry shows a toast and leaves both as they were, so
 * the referee can correct it.
 */
import { useState } from 'react';
import { roundNumber } from '../../common/format.ts';
import type { Entry } from '../../navigation/stack.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtRichText, KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { DropDownMenuList } from '../../ui/forms/DropDownMenuList.tsx';
import { KtTextField } from '../../ui/forms/KtTextField.tsx';
import styles from './ChangePointRateDialog.module.css';

type Options = {
  /** Both count from 0. */
  round: number;
  game: number;
  teamIds: number[];
};

/** Gets the rate as a share: 0.5 is 50%. The dialog stays until its caller closes it. */
type OnConfirm = (teamId: number, rate: number) => void;

/** How many of a deal's points a team gets. */
export const ChangePointRateDialog = {
  // The titles count from 1, hence the additions: round 0 and game 4 read as round 1, deal 5.
  show: ({ round, game, teamIds }: Options, onConfirm: OnConfirm): Entry =>
    KtCustomDialog.show({
      title: `第 ${roundNumber(round + 1)} 轮 第 ${game + 1} 副修改得分率`,
      content: <PointRate teamIds={teamIds} onConfirm={onConfirm} />,
    }),
};

function PointRate({ teamIds, onConfirm }: { teamIds: number[]; onConfirm: OnConfirm }) {
  // The first team is chosen from the start, so the list must not be empty.
  const [teamId, setTeamId] = useState(teamIds[0]);
  const [text, setText] = useState('0');
  const confirm = () => {
    // Number alone would let too much through: it turns an empty text into 0 and "1e2" into 100.
    // The pattern takes plain decimals only, with -1 standing for anything else. So "62.5" passes
    // and goes out as 0.625, "abc" gets the first message and "120" the second.
    const percent = /^[+-]?(\d+\.?\d*|\.\d+)$/.test(text) ? Number(text) : -1;
    if (percent === -1) KtToast.showToast('请输入有效的得分率');
    else if (percent < 0 || percent > 100) KtToast.showToast('请输入0-100内的值');
    else onConfirm(teamId, percent / 100);
  };
  return (
    <div className={styles.content}>
      <Label>选择队伍</Label>
      <DropDownMenuList
        label="选择队伍"
        options={teamIds.map((id) => ({ label: `${id} 队`, value: id }))}
        value={teamId}
        onChanged={setTeamId}
        bgColor="var(--bar)"
      />
      <Label>得分率修改</Label>
      <KtTextField
        hint="请输入得分率"
        keyboardType="decimal"
        maxLength={8}
        suffix={<KtText fontSize="text">%</KtText>}
        minHeight={40}
        bgColor="var(--bar)"
        onTextChange={(text) => setText(text.trim())}
      />
      <KtButton text="确认" width={167.67} height={33.33} textSize={15} margin="14px auto 0" onTap={confirm} />
    </div>
  );
}

const Label = ({ children }: { children: string }) => (
  <KtRichText
    fontSize="text"
    color="var(--text-soft)"
    spans={[{ text: '* ', color: 'var(--alert)' }, { text: children }]}
  />
);
