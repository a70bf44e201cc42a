import { pick } from '../../common/language.ts';
import { KtText } from './KtText.tsx';

/** Stands where the app doesn't have its content yet. */
export const NotThereYet = () => (
  <KtText color="var(--text-dim)" margin="40vh 24px 0" maxLines={3} textAlign="center">
    {pick('此页面尚未开放', '此頁面尚未開放', 'This page is not there yet')}
  </KtText>
);
