/*
 * Lays out the rows of the form that creates a match, and ties those that carry a setting to the
 * shared draft. Such a row gets the name of a setting, reads its value through useSetting and
 * hands a pick to change, so it keeps no copy of its own. The switch, choice and grid rows also
 * ask useHas and draw nothing where the format lacks the setting. SettingTime doesn't ask, so
 * whoever places it must decide that, but it checks a new time against the draft before writing
 * it.
 */
import type { ReactNode } from 'react';
import { isOn, Switch } from '../../common/enums.ts';
import { logger } from '../../common/logger.ts';
import { KtTimeUtil } from '../../common/time.ts';
import { CreateMatchProvider } from '../../state/create_match/draft.ts';
import type { Offer } from '../../state/create_match/options.ts';
import { type Moment, whyNotThen } from '../../state/create_match/rules.ts';
import { read } from '../../state/holder.ts';
import { chooseTime } from '../../ui/dialogs/chooseTime.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtRichText, KtText } from '../../ui/display/KtText.tsx';
import { KtTips } from '../../ui/feedback/KtPopup.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { KtDropDownGridview } from '../../ui/forms/KtDropDownGridview.tsx';
import { KtMultiSelect } from '../../ui/forms/KtMultiSelect.tsx';
import { KtSwitch } from '../../ui/forms/KtSwitch.tsx';
import { CommonTextFieldClearIcon, type KtTextFieldOptions } from '../../ui/forms/KtTextField.tsx';
import styles from './rows.module.css';
import { change, type NameOf, useHas, useSetting } from './settings.ts';

type Row = {
  /**
   * Besides being drawn, it names the control in the row, as its label or title.
   */
  title: string;
  /** Explains the choice, behind a mark after the title. */
  tips?: ReactNode;
  /** It stands in the box of what it depends on. */
  isSubRow?: boolean;
};

/** A title, and beside it what is set there. */
export const HorizontalItemWrapper = ({ title, tips, isSubRow, children }: Row & { children: ReactNode }) => (
  <div className={styles.row}>
    <div className={styles.title}>
      <KtText color={isSubRow ? '#63758c' : 'var(--text-soft)'} fontSize="text">
        {title}
      </KtText>
      {tips && KtTips.createMatch(tips)}
    </div>
    <div className={styles.content}>{children}</div>
  </div>
);

/** The box of what belongs together. */
export const AreaWrapper = ({ children }: { children: ReactNode }) => <div className={styles.area}>{children}</div>;

/** What the choices of a row mean. */
export const Tips = ({ lines }: { lines: [name: string, meaning: string][] }) => (
  <div className={styles.tips}>
    {lines.map(([name, meaning]) => (
      <KtRichText
        key={name}
        fontSize="small"
        spans={[
          { text: `${name}: `, color: 'var(--text)' },
          { text: meaning, color: 'var(--text-dim)' },
        ]}
      />
    ))}
  </div>
);

/** How the form's text fields look. */
export const fieldLook: KtTextFieldOptions = {
  bgColor: 'var(--card)',
  borderRadius: 6.67,
  minHeight: 46.67,
  paddingLeft: 16.67,
  valueColor: 'var(--text)',
  valueSize: 14,
  hintColor: 'var(--text-off)',
  hintSize: 14,
  clearIcon: <CommonTextFieldClearIcon />,
};

export const Unit = ({ children }: { children: string }) => (
  <KtText color="var(--text-dim)" fontSize="text">
    {children}
  </KtText>
);

/**
 * The row holds no state: what was tapped is reported through onChanged, and the owner has to pass
 * the new value back in.
 */
type SwitchOptions = Row & {
  value: boolean;
  onChanged: (value: boolean) => void;
  disabled?: boolean;
  disabledTip?: string;
};

/**
 * The rest pattern splits the props: title, tips and isSubRow shape the row, while value,
 * onChanged, disabled and disabledTip go on to KtSwitch untouched.
 */
export const SwitchRow = ({ title, tips, isSubRow, ...options }: SwitchOptions) => (
  <HorizontalItemWrapper {...{ title, tips, isSubRow }}>
    <div className={styles.switch}>
      <KtSwitch {...options} label={title} height={21} activeColor={['var(--gold)', 'var(--gold)']} />
    </div>
  </HorizontalItemWrapper>
);

// A row of a setting that the format doesn't have isn't there.

/** Turns one setting on or off. */
export function SettingSwitch({ name, ...row }: Row & { name: NameOf<number> }) {
  // Both hooks run on each draw, and useHas decides about the markup alone. A return before either
  // would change the order of hooks when the format changes, which React forbids.
  const value = useSetting(name);
  // The draft keeps a number for the setting, so the boolean is turned into a Switch value here
  // and back by isOn below.
  const set = (on: boolean) => change({ [name]: on ? Switch.on : Switch.off });
  return useHas(name) && <SwitchRow {...row} value={isOn(value)} onChanged={set} />;
}

/** A few values of a setting, side by side. */
export function SettingChoice({ name, options, ...row }: Row & { name: NameOf<number>; options: Offer }) {
  // The current value also goes into options, so what is offered can depend on what is already
  // set.
  const value = useSetting(name);
  return (
    useHas(name) && (
      <HorizontalItemWrapper {...row}>
        <KtMultiSelect
          label={row.title}
          items={options(value)}
          value={value}
          onChanged={(picked) => change({ [name]: picked })}
        />
      </HorizontalItemWrapper>
    )
  );
}

/**
 * One Value ties name to options: offers of strings go with a setting that holds strings, numbers
 * with numbers.
 */
type GridOptions<Value> = Row & { name: NameOf<Value>; options: Offer<Value> };

/** Many values of a setting, which unfold below the chosen one. */
export function SettingGrid<Value extends string | number>({ name, options, ...row }: GridOptions<Value>) {
  // TypeScript can't work out the type behind a generic name, so the cast repeats what NameOf
  // demands of it: a Value or null.
  const value = useSetting(name) as Value | null;
  return (
    useHas(name) && (
      <div className={styles.grid}>
        <KtDropDownGridview
          title={row.title}
          titleColor={row.isSubRow ? undefined : 'var(--text-soft)'}
          slot={row.tips && KtTips.createMatch(row.tips)}
          items={options(value)}
          value={value}
          onChanged={(picked) => change({ [name]: picked })}
        />
      </div>
    )
  );
}

/** One of the match's moments. What breaks their order isn't taken. */
export function SettingTime({ name, hint = '选择时间', ...row }: Row & { name: Moment; hint?: string }) {
  // An empty string counts as not set, just like null: the hint takes its place, in the dimmer
  // colour, and the dialog gets no time to start from.
  const value = useSetting(name);
  const choose = async () => {
    const chosen = await chooseTime(value ? KtTimeUtil.stringToDateTime(value) : undefined);
    // Leaving the dialog without a time keeps the draft as it was.
    if (!chosen) return;
    // The check gets the same text that would be stored, so both work on one format.
    const time = KtTimeUtil.timeFormatByMilliSecond(chosen.getTime());
    // The draft is read after the dialog has closed, not when the row was drawn, so the time is
    // compared with the values that hold now.
    const reason = whyNotThen(read(CreateMatchProvider), name, time);
    if (reason) {
      logger.warning(`${reason}: ${time}`);
      KtToast.showToast(reason);
    } else change({ [name]: time });
  };
  return (
    <HorizontalItemWrapper {...row}>
      <KtGestureDetector label={`${row.title} ${value || hint}`} className={styles.time} onTap={choose}>
        <KtText color={value ? 'var(--text)' : 'var(--text-off)'} fontSize="text">
          {value || hint}
        </KtText>
        <img src="assets/images/main/scene_module/icon_calendar_blue.png" alt="" width={18} height={18} />
      </KtGestureDetector>
    </HorizontalItemWrapper>
  );
}
