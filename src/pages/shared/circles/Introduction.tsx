import { KtLongText } from '../../../ui/feedback/KtLongText.tsx';

/** What a venue or a zone says of itself. */
export const Introduction = ({ memo, maxLines }: { memo: string | null; maxLines: number }) =>
  memo && (
    <KtLongText
      title="简介："
      text={memo}
      color="var(--text-dim)"
      fontSize="small"
      lineHeight={1.5}
      maxLines={maxLines}
    />
  );
