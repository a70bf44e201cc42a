import {
  type CSSProperties,
  type KeyboardEvent,
  type ReactNode,
  type Ref,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { characters } from '../../common/format.ts';
import { pick } from '../../common/language.ts';
import { platform } from '../../platform/index.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import { FormItemContext } from './KtFormItem.tsx';
import styles from './KtTextField.module.css';
import { KtTextController, limitText, type TextLimits } from './text.ts';

type Field = HTMLInputElement & HTMLTextAreaElement;

export type KtTextFieldOptions = TextLimits & {
  ref?: Ref<Field>;
  textEditingController?: KtTextController;
  /** The text at the start. Later ones count only while the field is disabled. */
  value?: string;
  valueColor?: string;
  valueSize?: number;
  valueWeight?: number;
  hint?: string;
  hintColor?: string;
  hintSize?: number;
  hintWeight?: number;
  showHint?: boolean;
  /** What a screen reader calls it, where it isn't the row's label or the hint. */
  label?: string;
  keyboardType?: 'text' | 'tel' | 'numeric' | 'decimal';
  textInputAction?: 'done' | 'next' | 'search' | 'send' | 'go';
  autoComplete?: string;
  textAlign?: 'left' | 'center' | 'right';
  maxLines?: number;
  /** How many of `maxLength` characters there are. */
  showCounter?: boolean;
  /** Only shows its text, but can be tapped. */
  disabled?: boolean;
  password?: boolean;
  clearable?: boolean;
  clearIcon?: ReactNode;
  prefix?: ReactNode;
  /** In place of the clear button or the eye. */
  suffix?: ReactNode;
  width?: number;
  minHeight?: number;
  maxHeight?: number;
  margin?: CSSProperties['margin'];
  paddingLeft?: number;
  paddingTop?: number;
  paddingRight?: number;
  paddingBottom?: number;
  bgColor?: string;
  disabledBgColor?: string;
  borderColor?: string;
  borderWidth?: number;
  borderRadius?: number;
  enableBorderColorOnFocus?: boolean;
  onTextChange?: (text: string) => void;
  onSubmit?: (text: string) => void;
  /** Runs in place of closing the keyboard or, at "next", of going on to the form's next field. */
  onEditingComplete?: () => void;
  onTap?: () => void;
};

/** The app's one text input. */
export function KtTextField({
  ref,
  textEditingController,
  value = '',
  hint,
  showHint = true,
  label,
  keyboardType = 'text',
  textInputAction = 'done',
  autoComplete = 'off',
  textAlign = 'left',
  maxLines = 1,
  showCounter = false,
  disabled = false,
  password = false,
  clearable = true,
  clearIcon = <DefaultTextFieldClearIcon />,
  prefix,
  suffix,
  onTextChange,
  onSubmit,
  onEditingComplete,
  onTap,
  ...options
}: KtTextFieldOptions) {
  const { maxLength, maxByteLength } = options;
  const [own] = useState(() => new KtTextController(limitText(value, { maxByteLength }).text));
  const controller = textEditingController ?? own;
  const text = useHolderValue(controller, ({ text }) => text);
  useGivenValue(controller, value, disabled, maxByteLength);
  const [isHidden, setIsHidden] = useState(true);
  const item = useContext(FormItemContext);

  const change = (next: string) => {
    if (next === controller.text) return;
    controller.setText(next);
    onTextChange?.(next);
  };
  const beforeComposing = useRef<string>(undefined);
  /** What an input method is still composing stays whole: cutting it would end the composition. */
  const take = (field: HTMLInputElement | HTMLTextAreaElement, isComposing = false) => {
    if (isComposing) {
      change(field.value);
      return;
    }
    const before = beforeComposing.current ?? controller.text;
    beforeComposing.current = undefined;
    const limited = limitText(field.value, options, { caret: field.selectionEnd ?? undefined, before });
    if (limited.text !== field.value) {
      field.value = limited.text;
      field.setSelectionRange(limited.caret, limited.caret);
    }
    change(limited.text);
  };
  const submit = (event: KeyboardEvent<HTMLElement>) => {
    // An Enter that only takes the word being composed has this code. The search key may come while one is still underlined.
    if (event.key !== 'Enter' || event.keyCode === 229 || maxLines > 1) return;
    event.preventDefault();
    if (onEditingComplete) onEditingComplete();
    else if (textInputAction === 'next') goOn(event.currentTarget as HTMLInputElement);
    else event.currentTarget.blur();
    onSubmit?.(controller.text); // a word that was underlined has been taken by now
  };

  const Input = maxLines > 1 ? 'textarea' : 'input';
  return (
    <div
      className={`${styles.box} ${options.enableBorderColorOnFocus ? styles.showsFocus : ''}`}
      style={boxStyle(options, disabled)}
    >
      {prefix && <span className={styles.slot}>{prefix}</span>}
      {disabled ? (
        <KtGestureDetector
          className={styles.disabled}
          style={{ textAlign, whiteSpace: maxLines > 1 ? 'pre-wrap' : undefined }}
          onTap={onTap}
        >
          <span className={text ? styles.value : styles.hint}>{text || hint}</span>
        </KtGestureDetector>
      ) : (
        <Input
          ref={ref}
          className={styles.input}
          style={{ textAlign }}
          value={text}
          placeholder={showHint ? (hint ?? pick('请输入内容', '請輸入內容', 'Please enter')) : undefined}
          aria-label={label ?? item?.label ?? hint}
          {...(maxLines > 1 ? { rows: maxLines } : { type: password && isHidden ? 'password' : 'text' })}
          inputMode={keyboardType}
          enterKeyHint={maxLines > 1 ? undefined : textInputAction}
          autoComplete={autoComplete}
          autoCapitalize="off"
          spellCheck={false}
          onChange={(event) => take(event.currentTarget, (event.nativeEvent as InputEvent).isComposing)}
          onCompositionStart={() => {
            beforeComposing.current = controller.text;
          }}
          onCompositionEnd={(event) => take(event.currentTarget)}
          onKeyDown={submit}
          onFocus={(event) => raiseKeyboard(event.currentTarget)}
        />
      )}
      {showCounter && maxByteLength === undefined && maxLength !== undefined && (
        <KtText className={styles.counter} color="#808080" fontSize={11.33}>
          {characters(text).length}/{maxLength}
        </KtText>
      )}
      {suffix ? (
        <span className={styles.slot}>{suffix}</span>
      ) : password ? (
        <KtGestureDetector
          className={styles.action}
          label={
            isHidden ? pick('显示密码', '顯示密碼', 'Show password') : pick('隐藏密码', '隱藏密碼', 'Hide password')
          }
          onTap={() => setIsHidden(!isHidden)}
        >
          <Icon src={`assets/images/auth/icon_${isHidden ? 'close' : 'open'}_eye.png`} size={13.33} gap={12} />
        </KtGestureDetector>
      ) : (
        clearable &&
        text &&
        !disabled && (
          <KtGestureDetector className={styles.action} label={pick('清空', '清空', 'Clear')} onTap={() => change('')}>
            {clearIcon}
          </KtGestureDetector>
        )
      )}
    </div>
  );
}

/** An enabled field is the source of its text; a disabled one follows the page. What `maxLength` says is for typing. */
function useGivenValue(controller: KtTextController, value: string, disabled: boolean, maxByteLength?: number) {
  const last = useRef<string>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the limit of a field doesn't change
  useLayoutEffect(() => {
    if (last.current === undefined) controller.setText(limitText(controller.text || value, { maxByteLength }).text);
    else if (disabled && value !== last.current) controller.setText(limitText(value, { maxByteLength }).text);
    last.current = value;
  }, [controller, value, disabled]);
}

/** From the last field it goes nowhere: the keyboard closes. */
function goOn(field: HTMLInputElement): void {
  const fields = [...(field.form?.elements ?? [])].filter((element) => element.matches('[enterkeyhint], textarea'));
  const next = fields[fields.indexOf(field) + 1] as HTMLElement | undefined;
  if (next) next.focus();
  else field.blur();
}

/** Some phones leave the keyboard down when a page moves the focus itself. */
export function raiseKeyboard(field: HTMLElement): void {
  setTimeout(() => {
    if (document.activeElement === field) platform.keyboard.show();
  }, 240);
}

function boxStyle(options: KtTextFieldOptions, disabled: boolean): CSSProperties {
  const { width, minHeight, maxHeight, margin, bgColor, disabledBgColor, borderWidth, borderColor } = options;
  return {
    width,
    minHeight,
    maxHeight,
    margin,
    background: disabled ? disabledBgColor : bgColor,
    border: borderColor && borderWidth ? `${borderWidth}px solid ${borderColor}` : undefined,
    borderRadius: options.borderRadius,
    paddingLeft: options.paddingLeft,
    '--right': px(options.paddingRight),
    // The input fills the box, so that a tap anywhere on it starts typing.
    '--top': px(options.paddingTop),
    '--bottom': px(options.paddingBottom),
    '--value-color': options.valueColor,
    '--value-size': options.valueSize,
    '--value-weight': options.valueWeight,
    '--hint-color': options.hintColor,
    '--hint-size': options.hintSize,
    '--hint-weight': options.hintWeight,
  } as CSSProperties;
}

const px = (value?: number) => (value === undefined ? undefined : `${value}px`);

const Icon = ({ src, size, gap = 0 }: { src: string; size: number; gap?: number }) => (
  <img src={src} alt="" style={{ width: size, height: size, marginInline: gap }} />
);

export const DefaultTextFieldClearIcon = () => <Icon src="assets/images/auth/icon_clear.png" size={13.33} gap={10} />;
export const CommonTextFieldClearIcon = () => (
  <Icon src="assets/images/main/scene_module/btn_close_blue.png" size={16.33} gap={13.33} />
);
export const ThinTextFieldClearIcon = () => (
  <Icon src="assets/images/main/scene_module/icon_close_circle_black.png" size={16} gap={13.67} />
);
