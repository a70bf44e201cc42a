/*
 * Asks the browser's media API for the rear camera and hands back the stream together with its
 * torch and stop controls. Whatever goes wrong on the way is rethrown as a single error class,
 * whose reason callers can branch on.
 */
import type { Camera } from './services.ts';

export class CameraError extends Error {
  constructor(
    readonly reason: 'permissionDenied' | 'unsupported' | 'failed',
    message = '',
  ) {
    super(message);
  }
}

const reasons: Record<string, CameraError['reason']> = {
  NotAllowedError: 'permissionDenied',
  SecurityError: 'permissionDenied',
  NotFoundError: 'unsupported',
  OverconstrainedError: 'unsupported',
  TypeError: 'unsupported', // an insecure page has no camera at all
};

/** Android's web view has the browsers' camera. */
export async function openCamera(): Promise<Camera> {
  try {
    const picture = await navigator.mediaDevices.getUserMedia({
      video: {
        facingMode: 'environment',
        width: { ideal: 1920 },
        height: { ideal: 1080 },
        resizeMode: 'none', // else Chromium cuts what has another shape
      } as MediaTrackConstraints,
    });
    const [track] = picture.getVideoTracks();
    return {
      picture,
      hasLight: 'torch' in track.getCapabilities(),
      turnLight: (on) => track.applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] }),
      close: () => track.stop(),
    };
  } catch (cause) {
    const { name, message } = cause as Error;
    // A name that the table lacks, such as NotReadableError, becomes "failed" and keeps its
    // message for diagnosis. The reasons that the table knows speak for themselves and go out with
    // an empty one.
    const reason = reasons[name] ?? 'failed';
    throw new CameraError(reason, reason === 'failed' ? message : '');
  }
}
