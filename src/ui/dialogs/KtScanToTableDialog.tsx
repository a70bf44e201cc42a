/*
 * Compares the user's seat in this round with the seat of the scanned device and shows one of two
 * dialogs. If they match, the confirm button logs the user in on the device, and the dialog closes
 * once that has worked. Otherwise it shows the right seat, and the button merely closes.
 */
import { orMade } from '../../api/call.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { ErrorIcon, IdIcon } from '../display/icons.tsx';
import { KtImage } from '../display/KtImage.tsx';
import { KtText } from '../display/KtText.tsx';
import { SeatName } from '../display/SeatName.tsx';
import { KtToast } from '../feedback/KtToast.tsx';
import { useUserRequest } from '../feedback/request.ts';
import { TitleBar } from './KtCustomDialog.tsx';
import { KtDialog } from './KtDialog.tsx';
import styles from './KtScanToTableDialog.module.css';

/**
 * `seatReal` and `seatId` must count seats in the same way, since they are compared directly.
 */
type Options = {
  matchTitle: string;
  /** The user's own seat in this round. */
  seatReal: number;
  /** The scanned device: its account, its id, and the seat at which it stands. */
  deviceUid: number;
  deviceId: string;
  seatId: number;
  matchId: number;
  gameType: number | null;
};

/** The code of a seat device was scanned: here the user sits down, or learns where the own seat is. */
export const KtScanToTableDialog = {
  show(options: Options): void {
    stack.push({ kind: 'dialog', content: <ScanToTable {...options} /> });
  },
};

function ScanToTable({ matchTitle, seatReal, deviceUid, deviceId, seatId, matchId, gameType }: Options) {
  const { entry } = useView();
  const request = useUserRequest();
  const { userId, mnick, micon } = read(UserInfoProvider);
  // Decides the title, the button and the content together. With `seatReal` 3 and `seatId` 1 the
  // user is asked to move to seat 3, and no login can be sent from here.
  const isCurrentSeat = seatReal === seatId;

  const sitDown = () =>
    request(async () => {
      // The function handed over with the login tells whether the seat was in fact taken: it asks
      // the server who is on this device in this match.
      await orMade(KtWsApi.userLoginDevice(deviceUid, matchId, deviceId), async () => {
        const { device_user_id } = await KtWsApi.getUserByDevice(matchId, deviceId);
        // The null check matters when `userId` is null as well: an empty device would otherwise
        // equal a missing user and pass for a login.
        return device_user_id !== null && device_user_id === userId;
      });
      // Message and closing wait for the login. If it is rejected, both are skipped and the dialog
      // stays for another tap.
      KtToast.showToast('入座成功');
      entry.close();
    });
  const title = isCurrentSeat ? '请入座' : '请移位';
  // Built once for both layouts: alone when the seat is right, and within the warning line when it
  // isn't. It names the user's own seat, not the one of the device.
  const seat = (
    <KtText className={styles.seat} color="#000" fontSize={15.33} fontWeight={500}>
      <SeatName seat={seatReal} gameType={gameType} />
    </KtText>
  );
  return (
    <KtDialog
      backgroundColor="var(--dialog)"
      padding={0}
      titleText={title}
      titleSlot={<TitleBar title={title} onClose={() => entry.close()} />}
      showCancelButton={false}
      confirmText={isCurrentSeat ? '确定入座' : '好的'}
      onConfirm={isCurrentSeat ? sitDown : () => entry.close()}
    >
      <div className={styles.content}>
        <KtText fontSize="text" maxLines={2} textAlign="center">
          {matchTitle}
        </KtText>
        <KtImage src={micon} avatarMode width={60} height={60} borderWidth={1} borderColor="var(--text-off)" />
        <KtText fontSize="text">{mnick}</KtText>
        <div className={styles.row}>
          <IdIcon size={16} color="var(--text-off)" />
          <KtText fontSize="small" color="var(--text-dim)">
            {userId}
          </KtText>
        </div>
        {isCurrentSeat ? (
          seat
        ) : (
          <>
            <div className={styles.row}>
              <ErrorIcon size={18} color="var(--alert)" />
              <KtText fontSize={15.33}>您当前轮的座位为</KtText>
              {seat}
            </div>
            <KtText fontSize={18.67} color="var(--alert)">
              请前往对应方位!
            </KtText>
          </>
        )}
      </div>
    </KtDialog>
  );
}
