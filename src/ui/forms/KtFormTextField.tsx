/*
 * Connects the app's text inputs to the form around them. Each component gets a field from
 * `useFormField` and passes that field's controller to its input, so the form reads and validates
 * the very text being typed. The plain text field leaves its message to the row around it, if
 * there is one; the others draw it under themselves.
 */
import { type ReactNode, useContext, useLayoutEffect } from 'react';
import { KtTextFieldWithPasswd, KtTextFieldWithPhoneNum, KtTextFieldWithSmsCode } from './account_fields.tsx';
import { type FieldName, type KtFormFieldState, useFormField, type Validator } from './KtForm.tsx';
import { FormItemContext, KtFormErrorText } from './KtFormItem.tsx';
import { KtTextField, type KtTextFieldOptions } from './KtTextField.tsx';

/**
 * Two mounted fields of one form must not share a `name`: the later one replaces the earlier in
 * the form's map, and the earlier is then no longer validated.
 */
type Field = { name: FieldName; validator?: Validator };
/** What a page leaves to the form. */
type OptionsOf<C extends (options: never) => ReactNode> = Omit<Parameters<C>[0], 'value' | 'textEditingController'>;

/** A `KtTextField` that takes part in the form around it. */
export function KtFormTextField({
  name,
  validator,
  value,
  textEditingController,
  ...options
}: Field & KtTextFieldOptions) {
  // A controller's text wins even when it is empty, so `value` counts only without a controller.
  const field = useFormField(
    { name, validator, initialValue: textEditingController?.text ?? value },
    textEditingController,
  );
  const item = useContext(FormItemContext);
  // Runs after each render, yet doesn't loop, since React ignores setting an equal string. As a
  // layout effect it gets the message into the row before the browser paints.
  useLayoutEffect(() => item?.setError(field.errorText));
  return (
    <>
      <KtTextField {...options} value={field.value} textEditingController={field.controller} />
      {!item && <KtFormErrorText text={field.errorText} />}
    </>
  );
}

export function KtFormTextFieldWithPasswd({
  name,
  validator,
  ...options
}: Field & OptionsOf<typeof KtTextFieldWithPasswd>) {
  // Without an `initialValue` of its own, the text starts from what the form holds for this name,
  // or empty.
  const field = useFormField({ name, validator });
  return withError(field, <KtTextFieldWithPasswd {...options} textEditingController={field.controller} />);
}

export function KtFormTextFieldWithPhoneNum({
  name,
  validator,
  ...options
}: Field & OptionsOf<typeof KtTextFieldWithPhoneNum>) {
  const field = useFormField({ name, validator });
  return withError(field, <KtTextFieldWithPhoneNum {...options} textEditingController={field.controller} />);
}

/** Its name is always "sms_code". */
export function KtFormTextFieldWithSmsCode({
  validator,
  ...options
}: { validator?: Validator } & OptionsOf<typeof KtTextFieldWithSmsCode>) {
  const field = useFormField({ name: 'sms_code', validator });
  return withError(field, <KtTextFieldWithSmsCode {...options} textEditingController={field.controller} />);
}

/** A field that shows its message itself. */
export const withError = (field: KtFormFieldState, control: ReactNode) => (
  <div>
    {control}
    <KtFormErrorText text={field.errorText} />
  </div>
);
