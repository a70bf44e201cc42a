import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { logger } from '../../common/logger.ts';
import { useFirstFrame, useView, useVisibility } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { CameraError } from '../../platform/camera.ts';
import { type Camera, platform } from '../../platform/index.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { ErrorIcon, LightIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { readCodes } from './code_reader.ts';
import styles from './QrcodeScannerPage.module.css';

const purpose = '为了提供更好的服务体验，我们需要访问您的相机，以便您可以享受二维图片扫描以及图片上传等功能。';
const wayToSettings = '请前往手机设置 > Pemvo > 应用权限 > 相机，选择“始终允许”以确保功能正常使用。';

/** Reads a QR code with the camera, and closes with its text. What the text means is for whoever opened the page. */
export default function QrcodeScannerPage() {
  const view = useView();
  const [isAllowed, setAllowed] = useState(false);
  const [isSeen, setSeen] = useState(false);
  useVisibility({ onShow: () => setSeen(true), onHide: () => setSeen(false) });

  /** Whoever refuses has no use for the page. */
  const ask = (question: string, onConfirm: () => void) => {
    const leave = () => {
      KtRouter.pop(view);
      KtRouter.pop(view);
    };
    if (view.isOnTop) KtNoTitleDialog.show(question, onConfirm, { onCancel: leave, onBack: leave });
  };
  const askForSettings = () => ask(purpose + wayToSettings, () => void platform.openSettings());
  const askForPermission = () =>
    ask(purpose, async () => {
      if ((await platform.camera.requestPermission()) === 'granted') setAllowed(true);
      else askForSettings();
    });
  useFirstFrame(() => {
    void platform.camera.permission().then((permission) => {
      if (permission === 'granted') setAllowed(true);
      if (permission === 'denied') askForPermission();
      if (permission === 'permanentlyDenied') askForSettings();
    });
  });

  return (
    <KtScaffold safeAreaBottom={false}>
      <div className={styles.page}>
        {isAllowed && isSeen && <CameraView onCode={(text) => view.mounted && view.entry.close(text)} />}
        <KtAppBar title="扫描二维码" bgColor="transparent" />
      </div>
    </KtScaffold>
  );
}

/** The camera is on for as long as this is there. */
function CameraView({ onCode }: { onCode: (text: string) => void }) {
  const video = useRef<HTMLVideoElement>(null);
  const window = useRef<HTMLDivElement>(null);
  const [camera, setCamera] = useState<Camera>();
  const [error, setError] = useState<CameraError>();
  const tell = useEffectEvent(onCode);

  useEffect(() => {
    const opening = platform.camera.open();
    opening.then(setCamera, setError);
    return () => void opening.then((camera) => camera.close()).catch(() => {});
  }, []);
  // It stops before the picture goes.
  useLayoutEffect(() => {
    if (!camera || !video.current || !window.current) return;
    video.current.srcObject = camera.picture;
    return readCodes(video.current, window.current, (text) => tell(text));
  }, [camera]);

  if (error) return <ScannerErrorWidget error={error} />;
  return (
    <>
      <video ref={video} className={styles.picture} autoPlay muted playsInline />
      {camera && <div ref={window} className={styles.window} />}
      {camera?.hasLight && <LightToggle camera={camera} />}
    </>
  );
}

function LightToggle({ camera }: { camera: Camera }) {
  const [isOn, setOn] = useState(false);
  const turn = () =>
    camera.turnLight(!isOn).then(
      () => setOn(!isOn),
      (e) => logger.error('_buildFlashToggle e: ', e),
    );
  return (
    <KtGestureDetector className={styles.light} onTap={turn}>
      <LightIcon size={20.79} color="#fff" />
      <KtText color="var(--text-dim)" fontSize="text" fontWeight={300}>
        {isOn ? '轻触关闭' : '轻触照亮'}
      </KtText>
    </KtGestureDetector>
  );
}

const reasons: Record<CameraError['reason'], string> = {
  permissionDenied:
    '相机权限被拒绝，请前往手机设置 > 应用 > Pemvo > 权限管理 > 相机，选择“始终允许”以确保功能正常使用。',
  unsupported: '当前设备不支持扫描功能',
  failed: '发生未知错误，请重试',
};

const ScannerErrorWidget = ({ error }: { error: CameraError }) => (
  <div className={styles.error}>
    <ErrorIcon size={24} color="#fff" />
    {[reasons[error.reason], error.message].map(
      (text) =>
        text && (
          <KtText key={text} color="#fff" maxLines={5} textAlign="center">
            {text}
          </KtText>
        ),
    )}
  </div>
);
