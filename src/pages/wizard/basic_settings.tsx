/*
 * Form rows for the name, address, times, sign-in and size of a match. They write to the shared
 * match draft, and those that depend on other settings read these through useSetting and render
 * nothing when they don't apply.
 */
import { EntryMode, isOn, MatchLevel, MatchType } from '../../common/enums.ts';
import { textLimits } from '../../common/text_limits.ts';
import { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { read } from '../../state/holder.ts';
import { KtFormTextField } from '../../ui/forms/KtFormTextField.tsx';
import { KtTextField } from '../../ui/forms/KtTextField.tsx';
import { digitsOnly } from '../../ui/forms/text.ts';
import { AreaWrapper, fieldLook, HorizontalItemWrapper, SettingSwitch, SettingTime, Unit } from './rows.tsx';
import { change, useSetting } from './settings.ts';

export const BuildMatchName = () => <RequiredText name="title" title="赛事名称" isLast={false} />;

/**
 * The row needs an offline match whose level isn't personal.
 */
export function BuildMatchAddress() {
  const isOffline = useSetting('matchType') === MatchType.offline;
  const isPersonal = useSetting('matchLevel') === MatchLevel.personal;
  return isOffline && !isPersonal && <RequiredText name="address" title="赛事地址" isLast />;
}

export const BuildStartTime = () => <SettingTime name="startTime" title="开赛时间" hint="选择开赛时间" />;
export const BuildEntryTime = () => <SettingTime name="entryTime" title="报名时间" />;
export const BuildEntryDeadline = () => <SettingTime name="entryDeadline" title="报名截止" />;

/**
 * The two times belong to the switch and appear only while it is on. The settings are read before
 * any condition, as hooks must run in the same order on each render.
 */
export function BuildSignSwitch() {
  const isOffline = useSetting('matchType') === MatchType.offline;
  const needsSignIn = isOn(useSetting('signSwitch'));
  return (
    isOffline && (
      <>
        <SettingSwitch name="signSwitch" title="签到" />
        {needsSignIn && (
          <AreaWrapper>
            <SettingTime name="signStartTime" title="签到时间" isSubRow />
            <SettingTime name="signEndTime" title="签到截止" isSubRow />
          </AreaWrapper>
        )}
      </>
    )
  );
}

/**
 * An empty field becomes 0, which stands for no limit and is shown as empty again, so that the
 * hint 无限 appears. The unit follows the entry mode.
 */
export function BuildMaxEntryLimit() {
  const limit = useSetting('maxEntryLimit');
  const unit = EntryMode.getUnit(useSetting('entryMode'));
  return (
    <HorizontalItemWrapper title="参赛人数上限">
      <KtTextField
        {...fieldLook}
        label="参赛人数上限"
        hint="无限"
        value={limit ? String(limit) : ''}
        keyboardType="numeric"
        inputFormatters={[digitsOnly]}
        suffix={<Unit>{unit}</Unit>}
        onTextChange={(text) => change({ maxEntryLimit: Number(text) })}
      />
    </HorizontalItemWrapper>
  );
}

/**
 * The names are keys of the draft and of textLimits at once, so another field needs an entry in
 * both.
 */
type TextOptions = { name: 'title' | 'address'; title: string; isLast: boolean };

function RequiredText({ name, title, isLast }: TextOptions) {
  // The same words serve as the hint and as the message of the validator. The draft gets the text
  // without spaces at its ends.
  const hint = `请输入${title}`;
  return (
    <HorizontalItemWrapper title={title}>
      <KtFormTextField
        {...fieldLook}
        name={name}
        label={title}
        value={read(CreateMatchProvider)[name] ?? ''}
        hint={hint}
        maxLength={textLimits[name]}
        textInputAction={isLast ? 'done' : 'next'}
        validator={(text) => !text && hint}
        onTextChange={(text) => change({ [name]: text.trim() })}
      />
    </HorizontalItemWrapper>
  );
}
