/*
 * Renders gallery cases for the widgets of the match wizard, and then the wizard's form with its
 * preview. The widget cases share one selected value, so a choice made in one is handed to the
 * others too. The form takes no props here: `begin` first writes a draft into
 * `CreateMatchProvider`, and the sections and the preview are rendered after that. A button for
 * another format begins a new draft and remounts the form.
 */
import { useState } from 'react';
import { MatchPreview } from '../../../src/pages/wizard/MatchPreview.tsx';
import { BaseSettings, MatchSettings, OtherSettings } from '../../../src/pages/wizard/sections.tsx';
import { defaultsOf } from '../../../src/state/create_match/defaults.ts';
import { CreateMatchProvider } from '../../../src/state/create_match/draft.ts';
import { read } from '../../../src/state/holder.ts';
import { chooseTime } from '../../../src/ui/dialogs/chooseTime.tsx';
import { FoldableWrap } from '../../../src/ui/display/FoldableWrap.tsx';
import { KtButton } from '../../../src/ui/display/KtButton.tsx';
import { KtText } from '../../../src/ui/display/KtText.tsx';
import { DropDownMenuList } from '../../../src/ui/forms/DropDownMenuList.tsx';
import { KtDropDownGridview } from '../../../src/ui/forms/KtDropDownGridview.tsx';
import { KtForm } from '../../../src/ui/forms/KtForm.tsx';
import { KtMultiSelect } from '../../../src/ui/forms/KtMultiSelect.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

/**
 * An option's value is its place in the list, so `options('a', 'b')` gives a the value 0 and b the
 * value 1.
 */
const options = (...labels: string[]) => labels.map((label, value) => ({ label, value }));
/**
 * Ten options: the labels "1" to "9" with the values 0 to 8, then a long label with the value 9 to
 * show how a layout copes with it.
 */
const many = options(...Array.from({ length: 9 }, (_, i) => `${i + 1}`), long());

/**
 * Returns its argument, so that one expression can both start the draft and supply the state that
 * keys the form.
 */
function begin(gameType: number) {
  const basics = { gameType, matchLevel: 3, matchType: 2, creatorId: 100006 };
  read(CreateMatchProvider).begin(basics, defaultsOf(basics, { name: '老城南掼蛋馆', address: long() }));
  return gameType;
}

export default function Wizard() {
  const [value, setValue] = useState<number | null>(null);
  // The initializer runs while the gallery mounts, before its children render, so a draft for
  // format 7 is there when the form first appears. Passing `begin(7)` without the arrow would
  // start a new draft on each render and drop what was typed.
  const [gameType, setGameType] = useState(() => begin(7));
  // Spread into the selectors below. Props written after the spread win, which is how the case
  // with the hint keeps a null value whatever is chosen elsewhere.
  const choice = { label: '选项', value, onChanged: setValue };
  return (
    <>
      <Case name="KtMultiSelect: two, four with a long one">
        <KtMultiSelect {...choice} items={options('免费', '会员或资格卡')} />
        <br />
        <KtMultiSelect {...choice} items={options('随机', '顺时针轮转', '固定', long())} />
      </Case>
      <Case name="KtDropDownGridview">
        <KtDropDownGridview {...choice} title="总轮数" items={many} />
      </Case>
      <Case name="DropDownMenuList: many, with a hint, empty">
        <DropDownMenuList {...choice} options={many} />
        <br />
        <DropDownMenuList {...choice} value={null} options={many} hintText="选择淘汰比例" />
        <br />
        <DropDownMenuList {...choice} options={[]} />
      </Case>
      <Case name="chooseTime">
        <KtButton text="选择时间" onTap={() => void chooseTime()} />
      </Case>
      <Case name="FoldableWrap: two lines of many tags">
        <FoldableWrap>
          {many.map(({ label }) => (
            <KtText key={label} fontSize="small">
              第 {label} 轮
            </KtText>
          ))}
        </FoldableWrap>
      </Case>
      <Case name="The form and its preview, in each format">
        <div style={{ display: 'flex', gap: 8 }}>
          {[1, 6, 7, 8].map((type) => (
            <KtButton key={type} text={String(type)} onTap={() => setGameType(begin(type))} />
          ))}
        </div>
        <KtForm key={gameType}>
          <BaseSettings />
          <MatchSettings />
          <OtherSettings />
        </KtForm>
        <MatchPreview />
      </Case>
    </>
  );
}
