import { useFormField, type Validator } from './KtForm.tsx';
import { withError } from './KtFormTextField.tsx';
import { KtUpload, type KtUploadOptions } from './KtUpload.tsx';

/** A `KtUpload` that takes part in the form around it. Its name is always "id_photo". */
export function KtFormUpload({
  validator,
  ...options
}: { validator?: Validator } & Omit<KtUploadOptions, 'value' | 'onChange'>) {
  const field = useFormField({ name: 'id_photo', validator });
  const take = (url: string) => {
    field.didChange(url);
    // Unlike a text, a picture is whole at once: what was wrong without it is settled.
    if (field.errorText) field.validate();
  };
  return withError(field, <KtUpload {...options} value={field.value} onChange={take} />);
}
