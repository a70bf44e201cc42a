/*
 * Asks for a side of the table and a number of levels, and passes both to the caller's callback.
 * The side starts at east and west, and the number is kept as typed text until the button is
 * tapped. Only then is it converted and checked, and the callback or a toast follows.
 */
import { useState } from 'react';
import { DirectionType } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { DropDownMenuList } from '../../ui/forms/DropDownMenuList.tsx';
import { KtTextField } from '../../ui/forms/KtTextField.tsx';
import { digitsOnly } from '../../ui/forms/text.ts';
import { eastAndWest } from './corrections.ts';
import styles from './ModifyLevelUpsDialog.module.css';

type OnConfirm = (position: number, levelUps: number) => void;

/**
 * The values are what onConfirm gets as its position, so they have to match what the caller's
 * correction expects.
 */
const positions = [
  { label: '东西方', value: eastAndWest },
  { label: '南北方', value: 2 },
];

/** Asks how many levels which side of a table has risen. */
export const ModifyLevelUpsDialog = {
  show(tableId: number, onConfirm: OnConfirm): void {
    const title = `修改成绩（${DirectionType.getSeatNum(tableId)}号桌）`;
    KtCustomDialog.show({ title, content: <Content onConfirm={onConfirm} /> });
  },
};

function Content({ onConfirm }: { onConfirm: OnConfirm }) {
  const { entry } = useView();
  const [position, setPosition] = useState<number>(eastAndWest);
  const [text, setText] = useState('');
  const confirm = () => {
    const levelUps = Number(text);
    // The test for text is needed because Number('') is 0 and would pass as a number of levels,
    // while a typed "0" is accepted. Digits beyond the safe integer range, such as seventeen
    // nines, fail the second test.
    if (text && Number.isSafeInteger(levelUps)) onConfirm(position, levelUps);
    else KtToast.showToast('请输入正确的升级数');
    // Runs after either branch. onConfirm returns nothing to wait for, so the dialog closes while
    // a request started there may still be under way.
    entry.close();
  };
  return (
    <div className={styles.content}>
      <Label>选择方位</Label>
      <DropDownMenuList
        label="选择方位"
        options={positions}
        value={position}
        onChanged={setPosition}
        bgColor="var(--page)"
      />
      <Label>修改升级数</Label>
      <KtTextField
        label="修改升级数"
        keyboardType="numeric"
        inputFormatters={[digitsOnly]}
        onTextChange={setText}
        bgColor="var(--page)"
      />
      <KtButton height={40} marginTop={14} text="确认" onTap={confirm} />
    </div>
  );
}

const Label = ({ children }: { children: string }) => (
  <KtText color="var(--text-dim)" fontSize="text">
    {children}
  </KtText>
);
