/*
 * Sorts a scanned code by its form and acts on it: links open a page, JSON leads to a seat at a
 * table, and the rest is read as a prefix with an underscore. Whatever can't be understood is
 * thrown as an error and ends in one and the same toast. Requests to the server run on after the
 * handler has returned, and their results are shown only if the page that scanned is still there.
 */
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { logger } from '../../common/logger.ts';
import { QrcodeType, TypeUtil } from '../../common/qrcode.ts';
import { decode, entries, type Field, int, optional, text } from '../../models/fields.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtScanToTableDialog } from '../../ui/dialogs/KtScanToTableDialog.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { userRequest } from '../../ui/feedback/request.ts';

/** What a scanned code does: it opens a page, asks the server for something, or is refused. */
export const KtParameterActionUtil = {
  handleScanResult(view: StackView, code: string | null | undefined): void {
    // Nothing scanned is no mistake, so there is no toast.
    if (!code) return;
    orRefuse(() => {
      if (TypeUtil.isUrl(code)) openSharedPage(new URL(code).searchParams);
      else if (TypeUtil.isJsonString(code)) findSeat(view, JSON.parse(code));
      else showToStaff(view, code);
    });
  },

  /** For players on the way to their table: nothing else than its device will do. */
  takeSeat(view: StackView, code: string): void {
    // Passing int makes the game type mandatory. Links and tickets fail in JSON.parse, which leads
    // to the refusal.
    orRefuse(() => findSeat(view, JSON.parse(code), int));
  },
};

/**
 * Catches what is thrown while act runs. Failures of a request come later and are left to
 * userRequest.
 */
function orRefuse(act: () => void): void {
  try {
    act();
  } catch (e) {
    logger.error('[KtParameterActionUtil] e: ', e);
    KtToast.showToast('二维码数据有误');
  }
}

/** A link that was made for sharing. Which host it names doesn't matter. */
function openSharedPage(link: URLSearchParams): void {
  // Looked up before the id, so an unknown etype is refused whatever eid says.
  const open = sharedPage(link.get('etype'));
  const id = link.get('eid') ?? fail('no eid');
  // A missing eid is refused with a toast, but one that isn't a whole number, such as 12abc, does
  // nothing at all.
  if (/^[+-]?\d+$/.test(id)) open(Number(id));
}

function sharedPage(type: string | null): (id: number) => unknown {
  if (QrcodeType.isShareMatch(type)) return (id) => KtRouter.goLiveTournamentDetailsPage(id);
  if (QrcodeType.isShareCommunity(type)) return (id) => KtRouter.goCommunityDetailPage(id);
  if (QrcodeType.isShareUnion(type)) return (id) => KtRouter.goUnionDetailPage(id);
  return fail(`etype ${type}`);
}

/** A device at a table shows its code until somebody sits there. */
function findSeat(view: StackView, json: unknown, gameType: Field<number | null> = optional(int)): void {
  // Throws if a field is missing or of the wrong type, before anything is sent.
  const { etype, u, m, d, s, t } = decode(entries({ etype: text, u: int, m: int, d: text, s: int, t: gameType }), json);
  if (!QrcodeType.isScanLoginDevice(etype)) fail(`etype ${etype}`);
  void userRequest(view, async () => {
    const { title, sid_real } = await KtWsApi.userCheckDevice(m);
    // The user may have moved on while the server answered; the dialog would then cover another
    // page.
    if (!view.isOnTop) return;
    KtScanToTableDialog.show({
      matchTitle: title ?? '--',
      seatReal: sid_real ?? 0,
      deviceUid: u,
      deviceId: d,
      seatId: s,
      matchId: m,
      gameType: t,
    });
  });
}

/** Tickets, and devices without a match. The server alone knows what they say. */
function showToStaff(view: StackView, code: string): void {
  // The part before the first underscore: 1_2_3 gives 1. A code without one gives an empty type
  // and is refused.
  const type = code.includes('_') ? code.split('_')[0] : '';
  if (QrcodeType.isSceneMatchSignUp(type)) {
    void userRequest(view, async () => {
      // The whole code is sent, prefix included.
      await HttpApi.staffCheckMatchTicket(code);
      // A toast needs the page merely to exist, whereas the dialog below needs it on top.
      if (view.mounted) KtToast.showToast('验票成功');
    });
  } else if (QrcodeType.isSceneMatchDeviceBinding(type)) {
    void userRequest(view, async () => {
      const { id, device_id } = await HttpApi.scanQRCodeBindMatchDevice(code);
      if (!view.isOnTop) return;
      KtCustomDialog.show({
        title: '绑定设备成功',
        content: <Lines of={[`设备编号：${id}`, `设备ID：${device_id}`]} />,
        showConfirmButton: true,
        confirmAutoClose: true,
      });
    });
  } else fail(`type ${type}`);
}

/**
 * Each line is its own key, so no two may be alike.
 */
const Lines = ({ of: lines }: { of: string[] }) => (
  <div style={{ padding: '24px 24px 0' }}>
    {lines.map((line) => (
      <KtText key={line} fontSize="text" fontWeight={500} color="var(--text-dim)" maxLines={3}>
        {line}
      </KtText>
    ))}
  </div>
);

/**
 * Returning never lets it stand where a value is expected, as after ?? in the link's id.
 */
function fail(reason: string): never {
  throw new TypeError(reason);
}
