/*
 * Draws the wizard's lists whose entries are edited one at a time: percentages, seconds and texts.
 * An editor takes a list with a callback and answers an edit with a whole new list built by
 * `with`, `toSpliced` or a spread, so the given array is not mutated. The two round editors hold
 * no state and show what they are handed, while the organizer editor keeps its own rows with ids
 * and reports only their texts.
 */
import { type ReactNode, useState } from 'react';
import { textLimits } from '../../common/text_limits.ts';
import type { EliminateData, PerRoundReadyTime } from '../../models/match_rules.ts';
import { ConfigData } from '../../state/create_match/options.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtRichText } from '../../ui/display/KtText.tsx';
import { DropDownMenuList } from '../../ui/forms/DropDownMenuList.tsx';
import { KtTextField } from '../../ui/forms/KtTextField.tsx';
import { digitsOnly } from '../../ui/forms/text.ts';
import styles from './list_editors.module.css';
import { fieldLook } from './rows.tsx';

/**
 * `onChange` receives the complete list, not the changed entry. The round editors show an edit
 * only once the caller hands the new list back as `value`.
 */
type Editor<T> = { value: T[]; onChange: (value: T[]) => void };

/** How many percent of the entrants are out after each round. */
export const CreateMatchEliminate = ({ value, onChange }: Editor<EliminateData>) =>
  value.map((step, index) => (
    <RoundRow key={step.round} round={step.round} text="轮淘汰比例">
      <DropDownMenuList
        label={`第 ${step.round} 轮淘汰比例`}
        options={ConfigData.eliminatePercentList(step.percent || null)}
        value={step.percent}
        hintText="选择淘汰比例"
        expandButtonWidth={40}
        onChanged={(percent) => onChange(value.with(index, { ...step, percent }))}
      />
    </RoundRow>
  ));

/** The seconds to prepare before each round but the first. */
export const CreateMatchPerRoundReadyTime = ({ value, onChange }: Editor<PerRoundReadyTime>) =>
  value.map((time, index) => {
    // The stored round is the one that the break follows, so the row names the next: a stored 1
    // reads 第 2 轮. A null round counts as 0.
    const round = (time.round ?? 0) + 1;
    // An emptied field is stored as null and not as 0, which `Number('')` would give. Null is
    // shown as an empty field again, while a typed 0 stays visible as 0.
    return (
      <RoundRow key={round} round={round} text="轮开赛前，准备时间" unit="秒">
        <KtTextField
          {...fieldLook}
          label={`第 ${round} 轮开赛前，准备时间`}
          hint="0"
          value={time.seconds === null ? '' : String(time.seconds)}
          keyboardType="numeric"
          textInputAction={index < value.length - 1 ? 'next' : 'done'}
          textAlign="center"
          clearable={false}
          paddingLeft={12}
          inputFormatters={[digitsOnly]}
          onTextChange={(text) => onChange(value.with(index, { ...time, seconds: text ? Number(text) : null }))}
        />
      </RoundRow>
    );
  });

type RoundOptions = { round: number | null; text: string; unit?: string; children: ReactNode };

/**
 * A unit does two things: it adds the text behind the field and picks the `seconds` class for the
 * field's box instead of `percent`.
 */
const RoundRow = ({ round, text, unit, children }: RoundOptions) => (
  <div className={styles.round}>
    <RoundText round={round} text={text} />
    <div className={unit ? styles.seconds : styles.percent}>{children}</div>
    {unit && <KtRichText spans={[{ text: unit }]} color="var(--text-dim)" fontSize={13.33} />}
  </div>
);

export const RoundText = ({ round, text }: { round: number | null; text: string }) => (
  <KtRichText
    color="var(--text-dim)"
    fontSize={13.33}
    spans={[{ text: '第' }, { text: ` ${round ?? 0} `, color: 'var(--gold)' }, { text }]}
  />
);

/** A row that is typed into. It is told from its neighbours by its id, whatever comes or goes above it. */
export type Row<T> = { id: number; value: T };
/**
 * One counter serves the whole module, so ids don't repeat between lists while the page stays
 * loaded. The first row gets 1.
 */
let lastId = 0;
export const rowOf = <T,>(value: T): Row<T> => ({ id: ++lastId, value });

/** Who holds the match: a text for each, and always a row for the next one. */
export function OrganizerInput({ value, onChange }: Editor<string>) {
  // The initializer runs on the first render only, so a later `value` from outside doesn't reach
  // the rows until the component is mounted anew. An empty list starts with one blank row to type
  // into.
  const [rows, setRows] = useState(() => (value.length > 0 ? value : ['']).map(rowOf));
  // The rows and the reported texts must change together. Blank rows are reported too: after 甲 and
  // a tap on add, the caller gets 甲 and an empty text.
  const set = (next: Row<string>[]) => {
    setRows(next);
    onChange(next.map((row) => row.value));
  };
  return rows.map((row, index) => {
    // The last row offers add and the others delete, so the list can't shrink below one row. After
    // an add, the former last row turns into one that can be deleted.
    const isLast = index === rows.length - 1;
    return (
      <div key={row.id} className={styles.organizer}>
        <KtTextField
          {...fieldLook}
          label="主办单位"
          hint="请输入主办单位"
          maxLength={textLimits.organizer}
          value={row.value}
          textInputAction={isLast ? 'done' : 'next'}
          clearable={false}
          onTextChange={(text) => set(rows.with(index, { ...row, value: text }))}
        />
        <KtGestureDetector
          className={styles.button}
          label={isLast ? '添加主办单位' : `删除${row.value}`}
          onTap={() => set(isLast ? [...rows, rowOf('')] : rows.toSpliced(index, 1))}
        >
          <img
            src={`assets/images/main/scene_module/icon_${isLast ? 'add' : 'delete'}_circle_blue.png`}
            alt=""
            width={18}
            height={18}
          />
        </KtGestureDetector>
      </div>
    );
  });
}
