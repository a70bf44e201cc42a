import { KtAppBar } from '../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../ui/display/KtScaffold.tsx';
import { NotThereYet } from '../ui/display/NotThereYet.tsx';

/** Stands in for a page that the app doesn't have yet. */
export default function LaterPage() {
  return (
    <KtScaffold appBar={<KtAppBar />}>
      <NotThereYet />
    </KtScaffold>
  );
}
