import { KtText } from './KtText.tsx';

/** What a list shows when there is nothing in it, in the middle of the room that is left. */
export const KtNoItemsFoundIndicator = ({ hintText = '' }: { hintText?: string }) => (
  <div style={{ height: 188, margin: 'auto', display: 'grid', placeContent: 'center', justifyItems: 'center' }}>
    <img src="assets/images/main/bg_empty_content.png" alt="" width={77.33} height={71.33} />
    {hintText && (
      <KtText color="var(--text-dim)" fontSize={15.33} marginTop={28}>
        {hintText}
      </KtText>
    )}
  </div>
);
