import { characters } from '../../../common/format.ts';
import { KtText } from '../../../ui/display/KtText.tsx';
import { KtPopup } from '../../../ui/feedback/KtPopup.tsx';

/** What a venue or a zone says of itself. A tap on a long text shows the whole of it. */
export const Introduction = ({ memo, maxLines }: { memo: string | null; maxLines: number }) =>
  memo &&
  KtPopup.text(
    <KtText color="var(--text-dim)" fontSize="small" lineHeight={1.5} maxLines={maxLines}>
      简介：{memo}
    </KtText>,
    memo,
    { disable: characters(memo).length < 40 },
  );
