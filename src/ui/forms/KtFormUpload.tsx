import { useFormField, type Validator } from './KtForm.tsx';
import { withError } from './KtFormTextField.tsx';
import { KtUpload, type KtUploadOptions } from './KtUpload.tsx';

/** A `KtUpload` that takes part in the form around it. Its name is always "id_photo". */
export function KtFormUpload({
  validator,
  ...options
}: { validator?: Validator } & Omit<KtUploadOptions, 'value' | 'onChange'>) {
  const field = useFormField({ name: 'id_photo', validator });
  return withError(field, <KtUpload {...options} value={field.value} onChange={field.didChange} />);
}
