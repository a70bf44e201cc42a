/*
 * Shows an invitation card over the table, from which friends can join the match by its code or by
 * scanning. The organiser is read from the match at once and decides look and wording, while the
 * code has to be fetched by match id first. The QR code is built from that id alone, so it doesn't
 * wait for the request. OverlayManager opens and closes the card under one key.
 */
import { HttpApi } from '../../api/http_api.ts';
import { QrcodeType } from '../../common/qrcode.ts';
import { servers } from '../../common/servers.ts';
import type { StackView } from '../../navigation/hooks.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { ClipboardUtil } from '../../ui/clipboard.ts';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtQRCode } from '../../ui/media/KtQRCode.tsx';
import { BuildSharePassword } from '../../ui/share/poster.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { OverlayManager } from './OverlayManager.tsx';
import { OrganiserPicture, organiserOf } from './organiser.tsx';
import styles from './ShareMatchInGame.module.css';
import { CardPanel } from './share_panel.tsx';

/**
 * The card's own onClose removes 'shareOverlay' as well, so the key has to change in both places
 * together.
 */
export const inviteToTable = (view: StackView, match: MatchDetailsProvider) =>
  OverlayManager.showOverlay(view, 'shareOverlay', <ShareMatchInGame match={match} />);

/** Invites friends to the match that is played here. */
function ShareMatchInGame({ match }: { match: MatchDetailsProvider }) {
  const { matchId } = match;
  // Only a zone or a venue has a circle. With one, the card gets a badge and an ID line, the name
  // shrinks from 24 to 14, and the button speaks of a password instead of a room number.
  const { name, circle } = organiserOf(match);
  const { data: detail } = useLoaded(() => HttpApi.getMatchDetail(matchId), { overlay: true, toast: 'plain' });
  // The join password goes before the share code. `||` also passes over an empty string: '' and
  // 'K7' give 'K7', where `??` would keep ''. As long as there is no detail, the code is '' and a
  // tap on the copy button does nothing.
  const code = detail?.join_password || detail?.share_code || '';
  return (
    <CardPanel
      label="邀请好友"
      onClose={() => OverlayManager.removeOverlay('shareOverlay')}
      buttonsAt="bottom"
      className={`${styles.card} ${circle ? styles[circle.kind === '赛馆' ? 'venue' : 'zone'] : ''}`}
    >
      <div className={styles.match}>
        {circle && (
          <div className={styles.badge}>
            <OrganiserPicture circle={circle} size={60} />
            <img src={`assets/images/gameGd/share/vector${circle.kind === '赛馆' ? 1 : 2}.png`} alt="" />
          </div>
        )}
        <KtText color="var(--gold)" fontSize={circle ? 14 : 24} fontWeight={circle ? 500 : 700} isFitting>
          {name}
        </KtText>
        {circle && (
          <KtText color="var(--text-dim)" fontSize={11}>
            {circle.kind}ID: {circle.id}
          </KtText>
        )}
        <KtText fontSize={circle ? 13 : 16} maxLines={2} textAlign="center">
          {match.title}
        </KtText>
        <BuildSharePassword password={code} />
        <KtButton
          text={circle ? '复制密码' : '复制房间号'}
          textSize={12}
          width={100}
          height={25}
          onTap={() => code && void ClipboardUtil.copyText(code)}
        />
      </div>
      <div className={styles.way}>
        <KtText color="var(--gold)" fontSize={13}>
          扫码加入该赛事！
        </KtText>
        <KtQRCode text={QrcodeType.createShareMatchQrcodeData(matchId)} size={136} padding={8} borderRadius={8} />
        <div className={styles.app}>
          <img src="assets/icons/logo.png" alt="" width={28} height={28} />
          <div>
            <KtText fontSize={10}>扫描二维码立即参赛</KtText>
            <KtText fontSize={9} color="var(--text-dim)">
              {servers.webHost}
            </KtText>
          </div>
        </div>
      </div>
    </CardPanel>
  );
}
