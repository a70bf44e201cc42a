import { pick } from '../common/language.ts';
import { KtAppBar } from '../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../ui/display/KtScaffold.tsx';
import { KtText } from '../ui/display/KtText.tsx';

/** Stands in for a page that the app doesn't have yet. */
export default function LaterPage() {
  return (
    <KtScaffold appBar={<KtAppBar />}>
      <KtText color="#999" margin="40vh 24px 0" maxLines={3} textAlign="center">
        {pick('此页面尚未开放', '此頁面尚未開放', 'This page is not there yet')}
      </KtText>
    </KtScaffold>
  );
}
