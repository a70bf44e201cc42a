/*
 * Lets a captain name a team, fill its seats and sign it up. The seats live in the page's state,
 * while the team's name stays inside the form and is read through a ref on submitting. Submitting
 * first checks both, then goes strictly in turn: renew the fee, have the user agree to it, sign
 * up, and replace this page with the one for success. A second ref carries the fee that the form
 * has named to the step where the user agrees.
 */
import { useRef, useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { logger } from '../../common/logger.ts';
import { fitText, textLimits } from '../../common/text_limits.ts';
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { EditIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtForm, type KtFormState } from '../../ui/forms/KtForm.tsx';
import { KtFormItem, KtFormItemTheme } from '../../ui/forms/KtFormItem.tsx';
import { KtFormTextField } from '../../ui/forms/KtFormTextField.tsx';
import { useMatch } from '../shared/matches/useMatch.ts';
import { agreesToFee, renewFee } from './entry_fee.ts';
import { entryFee } from './format_facts.ts';
import styles from './LiveTournamentSignUpPage.module.css';
import { signUp } from './sign_up.ts';
import { type Seats, TeamSignUpInfo } from './TeamSignUpInfo.tsx';
import { toCaptain } from './teammates.ts';

/** A captain names a team, and who plays in it. */
export default function LiveTournamentSignUpPage({ extra: matchId }: { extra: number }) {
  const view = useView();
  const request = useUserRequest();
  const match = useMatch(matchId);
  const form = useRef<KtFormState>(null);
  // Follows the match, so the text in the form changes along with the fee. The ref below doesn't:
  // it keeps the earlier text, which is what makes a change noticeable.
  const currentFee = useHolderValue(match, entryFee);
  /** As the form has named it from the start. After a new start of the app it opens before the match is known. */
  const fee = useRef(match.isLoaded ? currentFee : null);
  // The captain has index 0 and the others follow, with null for a free seat. There are four
  // places whatever the match needs; the number required is checked on submitting. The function
  // form builds the captain once, at the first drawing.
  const [seats, setSeats] = useState<Seats>(() => [toCaptain(match), null, null, null]);

  /** Whoever sat elsewhere moves there. */
  const seat = (number: number, teammate: SingUpTeammateInfo) => {
    // The captain can't be moved, so choosing them for a seat only gives a message. Anyone else
    // leaves the old seat and replaces whoever had the new one: with A, B, C and a free seat,
    // putting B on index 2 gives A, free, B, free. Nobody can sit twice that way, and C is out.
    if (teammate.uid === seats[0]?.uid) KtToast.showToast('已存在此用户');
    else setSeats((seats) => seats.map((one, i) => (i === number ? teammate : one?.uid === teammate.uid ? null : one)));
  };

  const submit = () => {
    if (!form.current?.validate()) return;
    const teamName = form.current.value('team_name');
    const members = seats.filter((member) => member !== null);
    // The seats lie outside the KtForm, so its validate() doesn't cover them. Only people are
    // counted, not places: A, free, B, free makes 2, enough for a pair but not for a team of four.
    if (members.length < (match.isFourPersonTeamMatch ? 4 : 2)) {
      KtToast.showToast('队伍人员未满');
      return;
    }
    void request(async () => {
      // Still null only if the match wasn't known when the form opened. The value then taken is
      // that of the drawing in which the button was tapped, so a change made by renewFee doesn't
      // slip into it.
      fee.current ??= currentFee;
      await renewFee(match);
      // Without agreement nothing is sent, and the page stays open with the name and seats as
      // entered.
      if (!(await agreesToFee(view, match, fee))) return;
      // A falsy result closes the form, and neither the teammates are saved nor the page for
      // success is opened.
      if (!(await signUp(matchId, members, teamName))) {
        view.entry.close();
        return;
      }
      // The captain is left out, as only the others are to be stored as teammates. This isn't
      // awaited: the sign-up already stands, so a failure is logged and doesn't hold up the next
      // page.
      const others = members.filter(({ isCaptain }) => !isCaptain).map(({ uid }) => uid);
      HttpApi.addTeammate(...others).catch((e) => logger.error('addTeammate e: ', e));
      // The user may have left during the requests, and then no page is opened over the one they
      // went to. With replace, going back doesn't lead to the submitted form.
      if (view.mounted) void KtRouter.goSignUpSuccessPage(matchId, members, { replace: true });
    });
  };
  return (
    <KtScaffold
      appBar={<KtAppBar title="赛事报名" />}
      bottomNavigationBar={<KtFootButton text="提交报名" onTap={submit} />}
    >
      <div className={styles.match}>
        <KtText fontSize="title" fontWeight={600} maxLines={5}>
          {match.title}
        </KtText>
      </div>
      <div className={styles.card}>
        <KtFormItemTheme labelWidth={200} labelColor="var(--text)">
          <KtForm ref={form} initialValue={{ team_name: defaultTeamName(match) }}>
            <KtFormItem label="团队名称" required labelOnTop>
              <KtFormTextField
                name="team_name"
                hint="请输入团队名称"
                maxLength={textLimits.team_name}
                bgColor="var(--bar)"
                clearable={false}
                suffix={<EditIcon size={16} color="var(--text-dim)" />}
                validator={(name) => !name && '请输入团队名称'}
              />
            </KtFormItem>
          </KtForm>
          <KtFormItem label="请添加参赛同伴信息" required labelOnTop>
            <TeamSignUpInfo match={match} seats={seats} onSelected={seat} />
          </KtFormItem>
          <KtFormItem label="报名费" labelWidth={64}>
            <KtText fontSize="text" maxLines={3}>
              {currentFee}
            </KtText>
          </KtFormItem>
        </KtFormItemTheme>
      </div>
    </KtScaffold>
  );
}

/**
 * Uses the real name or the nickname, depending on what the match shows, and the same length limit
 * as the text field. Without a name the field starts empty, and its validator then asks for one,
 * so the suffix never stands alone.
 */
function defaultTeamName({ isShowRealName }: MatchDetailsProvider): string {
  const { mname, mnick } = read(UserInfoProvider);
  const name = isShowRealName ? mname : mnick;
  return name ? fitText(textLimits.team_name, name, '的团队') : '';
}
