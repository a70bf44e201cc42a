/*
 * Collects what the phones on this page report as shared or saved, and lists it with the newest on
 * top. Phones and page talk through window messages: a phone posts 'sent' with a thing, and
 * holding a thing up posts 'sees' back to the frames. The list lives only in this component, so a
 * reload empties it.
 */
import { useEffect, useState } from 'react';
import styles from '../phone.module.css';

/** Whatever of it there is. */
type Thing = {
  to: string;
  image?: Uint8Array<ArrayBuffer>;
  text?: string;
  url?: string;
  title?: string;
  description?: string;
  thumbnail?: Uint8Array<ArrayBuffer>;
};
type Received = Thing & { id: number; picture?: string };

/** What the phones have sent or kept, as whoever gets it sees it. */
export function Sent() {
  const [things, setThings] = useState<Received[]>([]);
  useEffect(() => {
    const listen = ({ data, origin }: MessageEvent) => {
      // The same window also gets other messages from the phones, such as 'orientation' and
      // 'exit', which usePhone handles.
      if (origin !== location.origin || data?.phone !== 'sent') return;
      const { image, thumbnail } = data.value as Thing;
      // The picture itself goes before its thumbnail. A thing with neither is listed without a
      // picture.
      const bytes = image ?? thumbnail;
      const picture = bytes && URL.createObjectURL(new Blob([bytes]));
      // The listener is made once, so it must take the list from React; its own would stay the
      // empty first one. The list only grows, so its length is a lasting key: the third thing gets
      // id 2.
      setThings((known) => [{ ...data.value, id: known.length, picture }, ...known]);
    };
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, []);

  /** All phones on the desk see it, once their scanner is open. */
  const holdUp = ({ image, url, text }: Thing) => {
    // Only one thing is held up: a picture before an address, an address before plain text.
    const value = image ? new Blob([image]) : (url ?? text);
    // These are the frames embedded in this window. The target origin keeps the message from a
    // frame that shows another site.
    for (let i = 0; i < frames.length; i++) frames[i].postMessage({ phone: 'sees', value }, location.origin);
  };
  return (
    <section>
      <h2>Shared and saved</h2>
      {things.length === 0 && <p className={styles.hint}>Nothing yet.</p>}
      {things.map((thing) => (
        <article key={thing.id} className={styles.sent}>
          {thing.picture && (
            <a href={thing.picture} target="_blank" rel="noreferrer">
              <img src={thing.picture} alt={thing.title ?? 'the picture'} />
            </a>
          )}
          <div>
            <small>{thing.to}</small>
            <strong>{thing.title}</strong>
            {thing.description}
            <a href={thing.url ?? thing.text} target="_blank" rel="noreferrer">
              {thing.url ?? thing.text}
            </a>
            <button type="button" onClick={() => holdUp(thing)}>
              Show it to the cameras
            </button>
          </div>
        </article>
      ))}
    </section>
  );
}
