/*
 * Shows a ticket with a QR code, the player, and the time and place of the match, and closes
 * itself once the ticket has done its work. There are two ways to that end: a pushed
 * CheckInSuccessEvent, or, for the user's own ticket only, a changed signupStatus that polling the
 * score board brings to light. A userId in the page's argument means a referee is looking; it
 * selects other requests for the code and the name and switches the second way off.
 */
import { useEffect, useRef } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { SignupStatus } from '../../common/enums.ts';
import { CheckInSuccessEvent, KtEvent, MatchScoreBoardDetailsEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import { startText } from '../../models/match_start.ts';
import { useKtEvent, useView } from '../../navigation/hooks.ts';
import type { Extra } from '../../navigation/routes.ts';
import { UserInfoProvider } from '../../state/account.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { KtQRCode } from '../../ui/media/KtQRCode.tsx';
import { useLoaded, usePolled } from '../../ui/useLoaded.ts';
import { usePolling } from '../../ui/usePolling.ts';
import { useMatch } from '../shared/matches/useMatch.ts';
import { addressText } from './format_facts.ts';
import styles from './LiveTournamentSignInPage.module.css';
import { MatchFact } from './MatchFact.tsx';

/** The ticket that a player shows at the door: the own one, or on a referee's phone that of the user with this id. */
export default function LiveTournamentSignInPage({ extra }: { extra: Extra<'/live-tournament-sign-in-page'> }) {
  const { matchId, userId } = extra;
  const view = useView();
  const match = useMatch(matchId);
  // The team may have been taken out and signed up anew meanwhile, also while the phone had no line.
  const ticket = usePolled(
    () =>
      userId === undefined
        ? HttpApi.getMatchQRCodeText(matchId)
        : HttpApi.getMatchSignUpQRCodeTextByReferee(matchId, userId),
    { isCalm: true, overlay: true, toast: true },
  );
  // Check-ins for other matches arrive here as well and are passed over, as is one that comes
  // after the page has gone. The score board event is fired before closing, so that whoever
  // listens for this match learns of the change.
  useKtEvent(CheckInSuccessEvent, (event) => {
    if (event.matchId !== matchId || !view.mounted) return;
    KtEvent.fire(new MatchScoreBoardDetailsEvent(matchId));
    view.entry.close();
  });
  // The hook is called in both cases, since hooks can't stand behind a condition; the flag turns
  // off its requests and its closing for a referee.
  useCheckWithoutPush(match, userId === undefined);
  // Undefined until the ticket has been loaded. The box then stays empty, and no QR code is made
  // from a missing text.
  const code = ticket.data?.ticket_qrcode_text;
  return (
    <KtScaffold appBar={<KtAppBar title="签到" />}>
      <div className={styles.ticket}>
        {userId === undefined ? <OwnName /> : <NameOf userId={userId} />}
        <i className={styles.line} />
        <KtText fontSize="title" fontWeight={700} color="var(--text)" maxLines={3} textAlign="center">
          {match.title ?? '--'}
        </KtText>
        <div className={styles.code}>{code && <KtQRCode text={code} size={164} padding={0} />}</div>
        <KtText fontSize="small" color="var(--text-soft)" maxLines={2} textAlign="center">
          请出示二维码签到，工作人员扫码后入场
        </KtText>
        <i className={styles.line} />
        <div className={styles.facts}>
          <MatchFact label="比赛时间：" value={startText(match.matchMode, match.startTime)} />
          <MatchFact label="比赛地点：" value={addressText(match.address)} />
        </div>
      </div>
    </KtScaffold>
  );
}

/**
 * A referee may let the player in by hand, or while the phone has no line, and may take the team out. So the score board is
 * asked, too.
 */
function useCheckWithoutPush(match: MatchDetailsProvider, isOwn: boolean): void {
  const { entry } = useView();
  const { matchId, signupStatus } = useHolder(match);
  const before = useRef(signupStatus); // null until the match is known
  // The answer isn't used here. What it changes is expected to show in the signupStatus of the
  // match holder, which the effect below watches. A failed request is only logged, and the next
  // turn asks again.
  usePolling(() => {
    if (isOwn) KtWsApi.getMatchScoreboard(matchId).catch((e) => logger.error('getMatchScoreboard e: ', e));
  });
  useEffect(() => {
    // Only a change between two known states counts. Going from null to signedIn as the match
    // loads is no news, so a ticket opened after the check-in stays open. From signedUp to
    // signedIn the page closes silently; from signedUp to withdrawn it first says 门票已失效.
    const isNews = before.current !== null && before.current !== signupStatus;
    // Must be stored before the early return below. Otherwise a step that keeps the page open,
    // such as signedUp to signingIn, would leave an outdated state to compare with.
    before.current = signupStatus;
    if (!isOwn || !isNews || signupStatus === SignupStatus.signedUp || signupStatus === SignupStatus.signingIn) return;
    if (signupStatus !== SignupStatus.signedIn) KtToast.showToast('门票已失效');
    entry.close();
  }, [entry, isOwn, signupStatus]);
}

function OwnName() {
  const { micon, mnick } = useHolder(UserInfoProvider);
  return <Player icon={micon} name={mnick} />;
}

function NameOf({ userId }: { userId: number }) {
  // The id is searched for as text and the first hit is taken. Before the answer, or without a
  // hit, both fields are undefined and the name reads '--'.
  const { data: users } = useLoaded(() => HttpApi.searchTeammate(String(userId)));
  return <Player icon={users?.[0]?.micon} name={users?.[0]?.mnick} />;
}

const Player = ({ icon, name }: { icon?: string | null; name?: string | null }) => (
  <>
    <KtImage src={icon} avatarMode width={86.67} height={86.67} borderWidth={1.33} borderColor="var(--gold)" />
    <KtText fontSize="title" fontWeight={700} color="var(--gold-deep)" maxLines={3} textAlign="center">
      {name ?? '--'}
    </KtText>
  </>
);
