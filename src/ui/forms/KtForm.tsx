import {
  createContext,
  createRef,
  type ReactNode,
  type Ref,
  useContext,
  useImperativeHandle,
  useLayoutEffect,
  useState,
} from 'react';
import { afterFrame } from '../../common/frames.ts';
import { Holder } from '../../state/holder.ts';
import { useHolder, useHolderValue } from '../../state/useHolder.ts';
import { KtTextController } from './text.ts';

const FormContext = createContext<KtFormState | null>(null);

/** The fields of all forms. A field and whoever reads it name it apart from each other, and must mean the same. */
export type FieldName =
  | 'address'
  | 'areaStr'
  | 'confirm_passwd'
  | 'id_card'
  | 'id_photo'
  | 'intro'
  | 'memo'
  | 'new_passwd'
  | 'nick_name'
  | 'passwd'
  | 'phone_num'
  | 'qualificationNum'
  | 'real_name'
  | 'sms_code'
  | 'team_name'
  | 'title'
  | 'user_id';

/** Keyboards put a blank after each word. At the ends of these it isn't meant. */
const trimmed: FieldName[] = ['address', 'id_card', 'nick_name', 'real_name', 'title'];

type Values = { [K in FieldName]?: string | null };
type FormOptions = { initialValue?: Values; onChanged?: () => void };

/**
 * Gathers fields by name. A page keeps a ref to it, validates, and reads what was typed:
 * `form.current?.validate() && send(form.current.value('phone_num'))`.
 */
export function KtForm({ ref, children, ...options }: FormOptions & { ref?: Ref<KtFormState>; children: ReactNode }) {
  const [form] = useState(() => new KtFormState(options));
  useLayoutEffect(() => {
    form.options = options;
  });
  useImperativeHandle(ref, () => form, [form]);
  return (
    <FormContext value={form}>
      {/* A real form, so that password managers see what belongs together. */}
      <form ref={form.element} noValidate onSubmit={(event) => event.preventDefault()}>
        {children}
      </form>
    </FormContext>
  );
}

export class KtFormState {
  readonly fields = new Map<FieldName, KtFormFieldState>();
  /** With what each name began. It wins over what a later field of that name brings along. */
  private readonly started = new Map<FieldName, string>();

  readonly element = createRef<HTMLFormElement>();

  constructor(public options: FormOptions) {}

  value = (name: FieldName): string => this.fields.get(name)?.value ?? '';

  /** Every field that fails shows its own message. The first of them is brought into sight. */
  validate = (): boolean => {
    const isValid = [...this.fields.values()].map((field) => field.validate()).every(Boolean);
    const showFirst = () =>
      this.element.current?.querySelector('[role=alert]')?.scrollIntoView({ block: 'center', behavior: 'smooth' });
    if (!isValid) afterFrame(showFirst);
    return isValid;
  };

  startOf(name: FieldName, own?: string): string {
    return this.started.get(name) ?? own ?? this.options.initialValue?.[name] ?? '';
  }

  registerField(name: FieldName, field: KtFormFieldState): () => void {
    this.fields.set(name, field);
    const start = this.startOf(name, field.options.initialValue);
    if (start) this.started.set(name, start);
    return () => {
      // Another field may have taken the name meanwhile.
      if (this.fields.get(name) === field) this.fields.delete(name);
    };
  }
}

/** What is wrong with the value, if anything. */
export type Validator = (value: string) => string | false | null | undefined;
type FieldOptions = { name: FieldName; initialValue?: string; validator?: Validator };

/** One value of a form. Its message comes with a validation and stays until the next, whatever is typed. */
export class KtFormFieldState extends Holder<KtFormFieldState> {
  errorText: string | null = null;

  constructor(
    readonly form: KtFormState | null,
    readonly controller: KtTextController,
    public options: FieldOptions,
  ) {
    super();
  }

  get value(): string {
    const { text } = this.controller;
    return trimmed.includes(this.options.name) ? text.trim() : text;
  }

  didChange = (value: string): void => this.controller.setText(value);

  validate = (): boolean => {
    this.set({ errorText: this.options.validator?.(this.value) || null });
    return this.errorText === null;
  };

  reset = (): void => {
    const { name, initialValue } = this.options;
    this.controller.setText(initialValue ?? this.form?.options.initialValue?.[name] ?? '');
    this.set({ errorText: null });
  };
}

/** Makes a component a field of the form around it, if there is one. */
export function useFormField(options: FieldOptions, textEditingController?: KtTextController): KtFormFieldState {
  const { name, initialValue } = options;
  const form = useContext(FormContext);
  const [field] = useState(() => {
    const start = form ? form.startOf(name, initialValue) : initialValue;
    return new KtFormFieldState(form, textEditingController ?? new KtTextController(start), options);
  });
  useLayoutEffect(() => {
    field.options = options;
  });
  useLayoutEffect(() => form?.registerField(name, field), [form, name, field]);
  useLayoutEffect(() => field.controller.listen(() => form?.options.onChanged?.()), [form, field]);
  useHolder(field);
  return field;
}

/** A field of the page's own making. It draws its control, and `KtFormErrorText` with the field's `errorText`. */
export function KtFormField({
  children,
  ...options
}: FieldOptions & { children: (field: KtFormFieldState) => ReactNode }) {
  const field = useFormField(options);
  useHolderValue(field.controller, () => field.value);
  return children(field);
}
