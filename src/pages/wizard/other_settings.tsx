/*
 * Provides the form rows for the organizers, the poster, names, aids at the table and the
 * password. They read the shared settings with `useSetting` and write through `change` or a shared
 * switch row. Several rows appear only while another setting allows it. Hiding such a row doesn't
 * clear its value, so what was entered remains in the settings.
 */
import { isOff, isOn, MatchLevel, MatchType, Switch } from '../../common/enums.ts';
import { LocalIconUtil } from '../../common/pictures.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTextField } from '../../ui/forms/KtTextField.tsx';
import { KtUpload } from '../../ui/forms/KtUpload.tsx';
import { digitsOnly } from '../../ui/forms/text.ts';
import { OrganizerInput } from './list_editors.tsx';
import styles from './other_settings.module.css';
import { AreaWrapper, fieldLook, HorizontalItemWrapper, SettingSwitch, SwitchRow } from './rows.tsx';
import { change, useSetting } from './settings.ts';

export function BuildOrganizer() {
  // A missing list becomes an empty one, from which `OrganizerInput` makes a single blank row.
  const value = useSetting('organizer') ?? [];
  // A personal match has no organizer row. If the level changes back, the input is mounted anew
  // and builds its rows from the stored list.
  const isPersonal = useSetting('matchLevel') === MatchLevel.personal;
  return (
    !isPersonal && (
      <HorizontalItemWrapper title="主办单位">
        <OrganizerInput value={value} onChange={(organizer) => change({ organizer })} />
      </HorizontalItemWrapper>
    )
  );
}

/** The poster. */
export function BuildIcon() {
  // This local boolean hides the imported `isOn` inside the component. `openIcon` is a plain
  // boolean and not a switch value, so only true opens the poster, and an unset value counts as
  // closed.
  const isOn = useSetting('openIcon') === true;
  // The picture is kept apart from `openIcon`: closing the poster leaves the address here, and
  // opening it shows the same picture again.
  const icon = useSetting('icon');
  return (
    <>
      <SwitchRow title="宣传海报" value={isOn} onChanged={(openIcon) => change({ openIcon })} />
      {isOn && (
        <div className={styles.poster}>
          <KtUpload
            value={LocalIconUtil.getMatchIcon(icon)}
            onChange={(address) => change({ icon: address })}
            width={100}
            height={100}
            borderColor="#63758c"
            borderRadius={7}
            placeholder={
              <span className={styles.placeholder}>
                <img src="assets/images/main/scene_module/icon_photograph_blue.png" alt="" width={28} height={28} />
                <KtText color="#63758c" fontSize="small">
                  点击上传
                </KtText>
              </span>
            }
          />
        </div>
      )}
    </>
  );
}

/**
 * The row for showing real names follows this switch: it disappears when verification is off,
 * though its own value isn't changed here.
 */
export const BuildRealAuthSwitch = () => <SettingSwitch name="realAuthSwitch" title="实名认证" />;

/** Names that nobody has verified can't be shown. */
export const BuildShowRealNameSwitch = () =>
  isOn(useSetting('realAuthSwitch')) && <SettingSwitch name="showRealnameSwitch" title="是否显示实名" />;

// The aids at the table, which only those who play online see.

export const BuildStraightFlushTipsSwitch = () =>
  useSetting('matchType') !== MatchType.offline && <SettingSwitch name="straightFlushTipsSwitch" title="同花顺提示" />;
/**
 * Only the offline type hides the row, so it also shows while no type is set. The hook stands left
 * of `&&` and therefore runs on each render.
 */
export const BuildPlayCardTipsSwitch = () =>
  useSetting('matchType') !== MatchType.offline && <SettingSwitch name="playCardTipsSwitch" title="出牌提示" />;
export const BuildSortCardSwitch = () =>
  useSetting('matchType') !== MatchType.offline && <SettingSwitch name="sortCardSwitch" title="一键理牌" />;

/** A password keeps strangers out. */
export function BuildPublicSwitch() {
  // The meaning is turned round: a password room is one whose `publicSwitch` is off. Turning the
  // row on therefore stores `Switch.off`, and turning it off stores `Switch.on`. A password that
  // isn't set yet also has to be distinguished from this switch, which alone decides whether the
  // field shows.
  const isOn = isOff(useSetting('publicSwitch'));
  // An unset password is shown as an empty text. The field below limits the input to six digits
  // but stores each shorter text as it is typed, so a length of six can't be relied on here.
  const password = useSetting('joinPassword') ?? '';
  return (
    <>
      <SwitchRow
        title="密码房"
        value={isOn}
        onChanged={(value) => change({ publicSwitch: value ? Switch.off : Switch.on })}
      />
      {isOn && (
        <AreaWrapper>
          <HorizontalItemWrapper title="输入密码" isSubRow>
            <KtTextField
              {...fieldLook}
              label="输入密码"
              hint="请填写 6 位数字密码"
              value={password}
              keyboardType="numeric"
              maxLength={6}
              inputFormatters={[digitsOnly]}
              onTextChange={(text) => change({ joinPassword: text })}
            />
          </HorizontalItemWrapper>
        </AreaWrapper>
      )}
    </>
  );
}

export const BuildHiddenNickSwitch = () => <SettingSwitch name="hiddenNickSwitch" title="隐藏选手名称" />;
