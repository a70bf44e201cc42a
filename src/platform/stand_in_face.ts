/*
 * Shows a dialog whose three buttons settle one promise with "passed", "failed" or "broken off". A
 * verdict is posted to the development server before the promise settles, while leaving settles it
 * without any report. The caller gets the promise and a way to break the check off itself.
 */
import { openScreen } from './stand_in_screen.ts';

/**
 * In development: the screen of the face service. Whoever looks at it says whether the face passes. The service tells the
 * back end, as the app is never asked.
 */
export function checkFace(certifyId: string) {
  const html = `
    <style>
      dialog[data-face] {
        inset: 0; width: 100%; height: 100%; max-width: none; max-height: none; padding: 64px 32px 40px; border: 0;
        display: flex; flex-direction: column; align-items: center; gap: 16px; background: #0d1420; color: #fff;
        text-align: center; animation: face-check 250ms;
      }
      dialog[data-face] svg { width: 220px; margin: auto; fill: none; stroke: #4d8dff; stroke-linecap: round; }
      dialog[data-face] p { color: #9aa7ba; font-size: 14px; }
      dialog[data-face] button { width: 100%; padding: 12px; border-radius: 8px; background: #1c2738; font-size: 15px; }
      dialog[data-face] button:first-of-type { background: #2f6fed; }
      @keyframes face-check { from { translate: 0 100%; } }
    </style>
    <h1 style="font-size: 20px">人脸识别</h1>
    <p>请正对屏幕，保持面部清晰可见</p>
    <svg viewBox="0 0 110 140" stroke-width="2.5">
      <ellipse cx="55" cy="70" rx="48" ry="64" />
      <path d="M36 58v5M74 58v5M55 62v15l-5 2M40 94c8 9 22 9 30 0" stroke="#9aa7ba" />
    </svg>
    <button>核验通过</button>
    <button>核验未通过</button>
    <button>退出核验</button>`;
  const { screen, end, result, breakOff } = openScreen('face', html, 'broken off');
  // Ends the screen only after the request has been answered, so that whoever awaits `result`
  // doesn't ask the back end before it has been told.
  const report = async (passed: boolean) => {
    // Without `?world=` the request goes to `/~main/control/finishFaceCheck`.
    const world = new URLSearchParams(location.search).get('world') ?? 'main';
    await fetch(`/~${world}/control/finishFaceCheck`, { method: 'POST', body: JSON.stringify([certifyId, passed]) });
    end(passed ? 'passed' : 'failed');
  };
  // Taken by their order in the markup above: whoever moves a button there changes what it
  // answers.
  const [pass, fail, leave] = screen.querySelectorAll('button');
  pass.onclick = () => report(true);
  fail.onclick = () => report(false);
  leave.onclick = breakOff;
  return { result, breakOff };
}
