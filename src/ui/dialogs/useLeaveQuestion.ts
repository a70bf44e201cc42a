import { pick } from '../../common/language.ts';
import { useBackGuard, useView } from '../../navigation/hooks.ts';
import { KtNoTitleDialog } from './KtNoTitleDialog.tsx';

/** For pages on which people write: whoever goes back is asked first, if something would be lost. */
export function useLeaveQuestion(isChanged: () => boolean): void {
  const { entry } = useView();
  const ask = () => {
    const question = pick('放弃此次编辑？', '放棄此次編輯？', 'Discard your changes?');
    const asked = KtNoTitleDialog.show(question, () => entry.close(), {
      cancelText: pick('继续编辑', '繼續編輯', 'Keep editing'),
      confirmText: pick('放弃', '放棄', 'Discard'),
    });
    void entry.result.then(() => asked.close()); // saved meanwhile
    return true;
  };
  useBackGuard(() => isChanged() && ask(), { canSwipe: true });
}
