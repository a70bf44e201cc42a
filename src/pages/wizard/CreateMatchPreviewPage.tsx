import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { CreateMatchBottomLayout } from './CreateMatchBottomLayout.tsx';
import { MatchPreview } from './MatchPreview.tsx';

/** The match once more as it will be published, to look it over. */
const CreateMatchPreviewPage = () => (
  <KtScaffold appBar={<KtAppBar title="赛事总览" />} bottomNavigationBar={<CreateMatchBottomLayout />}>
    <MatchPreview />
  </KtScaffold>
);
export default CreateMatchPreviewPage;
