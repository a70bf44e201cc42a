import { useRef } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { KtLocalStorage } from '../../common/store.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtButton } from '../display/KtButton.tsx';
import { KtToast } from '../feedback/KtToast.tsx';
import { useUserRequest } from '../feedback/request.ts';
import { KtCodeInput } from '../forms/KtCodeInput.tsx';
import { KtCustomDialog } from './KtCustomDialog.tsx';
import styles from './KtJoinRoomDialog.module.css';

type Options = {
  matchLevel: number;
  /** Whose match it is: a zone, a venue or a person, as the level says. */
  creatorId: number;
  /** Without it, any match of theirs with this password is meant. */
  matchId?: number;
};

/** Asks for the password of a private match, and opens the match. */
export const KtJoinRoomDialog = {
  show(options: Options): void {
    KtCustomDialog.show({
      title: '加入赛事',
      content: <JoinRoom {...options} />,
    });
  },
};

function JoinRoom({ matchLevel, creatorId, matchId }: Options) {
  const view = useView();
  const request = useUserRequest();
  const password = useRef('');

  const join = () => {
    if (password.current.length < 6) {
      KtToast.showToast('请输入完整的6位数密码');
      return;
    }
    void request(async () => {
      const { id } = await HttpApi.getMatchDetailByPassword(matchLevel, creatorId, password.current, matchId);
      if (id === null || !view.isOnTop) return;
      view.entry.close();
      void KtRouter.goLiveTournamentDetailsPage(id);
      void KtLocalStorage.setMatchPasswordEntered(id);
    });
  };
  return (
    <div className={styles.panel}>
      <KtCodeInput
        mode="safeCode"
        label="密码"
        boxBgColor="var(--bar)"
        onChange={(code) => {
          password.current = code;
        }}
      />
      <KtButton text="确认" width={160} height={36.67} margin="0 auto" onTap={join} />
    </div>
  );
}
