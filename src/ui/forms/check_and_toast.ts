import { type Rule, ValidateUtil } from '../../common/validation.ts';
import { KtToast } from '../feedback/KtToast.tsx';

/** Whether an input keeps all rules; the first that it doesn't is told. */
export function checkAndToast(rules: readonly Rule[]): boolean {
  const message = ValidateUtil.check(rules);
  if (message) KtToast.showToast(message);
  return !message;
}
