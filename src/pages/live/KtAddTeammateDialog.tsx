import { useEffect, useRef, useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { RealAuth } from '../../common/enums.ts';
import { logger } from '../../common/logger.ts';
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { TitleBar } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtDialog } from '../../ui/dialogs/KtDialog.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { userRequest } from '../../ui/feedback/request.ts';
import { KtCheckBox } from '../../ui/forms/KtCheckBox.tsx';
import { KtTextField } from '../../ui/forms/KtTextField.tsx';
import { TeammateCard } from '../shared/TeammateCard.tsx';
import { FrequentContacts } from './FrequentContacts.tsx';
import styles from './KtAddTeammateDialog.module.css';
import { notVerified, toTeammate } from './teammates.ts';

type Options = { match: MatchDetailsProvider; onSelected: (teammate: SingUpTeammateInfo) => void };

/** Finds a teammate for a match, by user id or phone number or among those of before. */
export const KtAddTeammateDialog = {
  show(options: Options): void {
    stack.push({ kind: 'dialog', content: <AddTeammate {...options} /> });
  },
};

function AddTeammate({ match, onSelected }: Options) {
  const { entry } = useView();
  const { found, type, submit } = useSearch(match);
  const choose = (teammate: SingUpTeammateInfo) => {
    onSelected(teammate);
    entry.close();
  };
  const add = () => {
    if (!found) KtToast.showToast('请先输入正确的参赛者ID或者手机号码');
    else if (match.needRealAuth && found.realAuth !== RealAuth.proved) KtToast.showToast(notVerified);
    else choose(found);
  };
  return (
    <KtDialog
      backgroundColor="var(--card)"
      borderRadius={6.67}
      padding={0}
      titleText="添加参赛同伴"
      titleSlot={<TitleBar title="添加参赛同伴" onClose={() => entry.close()} />}
      showCancelButton={false}
      confirmText="添加"
      onConfirm={add}
    >
      <div className={styles.content}>
        <KtText fontSize="small" color="var(--text-dim)">
          输入参赛者ID或者手机号码
        </KtText>
        <KtTextField
          hint="请输入参赛者ID或者手机号码"
          bgColor="var(--bar)"
          minHeight={36}
          textInputAction="search"
          onTextChange={type}
          onSubmit={submit}
        />
        {found && (
          <TeammateCard teammate={found}>
            <KtCheckBox value />
          </TeammateCard>
        )}
        <FrequentContacts match={match} onChoose={(item) => choose(toTeammate(match, item.teammate_user_id, item))} />
      </div>
    </KtDialog>
  );
}

/** Whoever the text in the field means. It is looked up when the typing pauses, or at once when it is submitted. */
function useSearch(match: MatchDetailsProvider) {
  const view = useView();
  const [found, setFound] = useState<SingUpTeammateInfo>();
  const text = useRef('');
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pause.current), []);

  const search = async () => {
    const keyword = text.current;
    const [user] = await HttpApi.searchTeammate(keyword);
    if (user && text.current === keyword) setFound({ ...toTeammate(match, user.id, user), realAuth: user.real_auth });
  };
  return {
    found,
    type(next: string) {
      text.current = next;
      setFound(undefined);
      clearTimeout(pause.current);
      if (next) pause.current = setTimeout(() => search().catch((e) => logger.error('searchTeammate e: ', e)), 1200);
    },
    submit() {
      clearTimeout(pause.current);
      if (text.current) void userRequest(view, search);
    },
  };
}
