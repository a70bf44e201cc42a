/*
 * Opens a dialog that shows the text or picture to be shared, and settles its promise with true
 * for the send button and false for the other. The app's own `breakOff` gives the same false, so
 * the caller can't tell it from a user who declined.
 */
import type { Services } from './services.ts';
import { openScreen } from './stand_in_screen.ts';

/** In development: the system's share sheet. Whoever looks at it sends the thing on, or doesn't. */
export function chooseReceiver(content: Parameters<Services['share']>[0]) {
  const html = `
    <style>
      dialog[data-share] {
        inset: auto 0 0; width: 100%; max-width: none; margin: 0; padding: 24px 20px; border: 0;
        border-radius: 24px 24px 0 0; display: grid; grid-template-columns: 1fr 1fr; gap: 16px 12px;
        background: #e9ecf3; color: #20242b; text-align: center; animation: share 250ms;
      }
      dialog[data-share]::backdrop { background: rgb(0 0 0 / 50%); }
      dialog[data-share] :is(img, p) { grid-column: 1 / -1; margin: auto; }
      dialog[data-share] img { max-width: 60%; max-height: 30vh; border-radius: 6px; }
      dialog[data-share] p { max-width: 100%; overflow-wrap: anywhere; font-size: 13px; }
      dialog[data-share] button { padding: 12px; border-radius: 12px; background: #fff; font-size: 15px; }
      @keyframes share { from { translate: 0 100%; } }
    </style>
    <p>系统分享</p>
    <button>发送给好友</button>
    <button>不发了</button>`;
  const { screen, end, result, breakOff } = openScreen('share', html, false);
  const shown = document.createElement('png' in content ? 'img' : 'p');
  // A picture becomes an `img` through an object URL. Text goes in as `textContent`, so markup in
  // it is shown and not parsed.
  if ('png' in content)
    Object.assign(shown, { src: URL.createObjectURL(new Blob([content.png])), alt: content.fileName });
  else shown.textContent = content.text;
  // The content isn't in the dialog yet, so the first `p` is still the heading, and the content
  // lands between it and the buttons.
  screen.querySelector('p')?.after(shown);

  // The order in the markup decides which button sends.
  const [send, leave] = screen.querySelectorAll('button');
  send.onclick = () => end(true);
  leave.onclick = breakOff;
  return { result, breakOff };
}
