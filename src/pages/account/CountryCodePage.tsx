import { type PointerEvent, useRef, useState } from 'react';
import { pick } from '../../common/language.ts';
import type { CountryInfo } from '../../models/region.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import styles from './CountryCodePage.module.css';

type Group = { tag: string; countries: Omit<CountryInfo, 'tag'>[] };

const pinned = (): Group => ({
  tag: '★',
  countries: [
    { code: '86', name: pick('中国', '中國', 'China') },
    { code: '852', name: pick('中国香港', '中国香港', 'Hongkong') },
    { code: '853', name: pick('中国澳门', '中国澳門', 'Macao') },
    { code: '886', name: pick('中国台湾省', '中国臺灣省', 'Taiwan') },
  ],
});

async function loadGroups(): Promise<Group[]> {
  const file = pick('country_code_zh', 'country_code_zh_rHant', 'country_code_en');
  const table: Record<string, Group['countries']> = await (await fetch(`assets/data/${file}.json`)).json();
  const groups = Object.entries(table).map(([tag, countries]) => ({ tag, countries }));
  return groups.length ? [pinned(), ...groups] : [];
}

/** Answers the chosen calling code, or nothing. */
export default function CountryCodePage() {
  const view = useView();
  const { data: groups = [] } = useLoaded(loadGroups);
  const list = useRef<HTMLDivElement>(null);
  const goTo = (tag: string) => list.current?.querySelector(`[data-tag="${tag}"]`)?.scrollIntoView();
  return (
    <KtScaffold appBar={<KtAppBar title={pick('手机号归属地', '手機號歸屬地', 'Country Code')} />}>
      <div ref={list} className={styles.list}>
        {groups.map(({ tag, countries }) => (
          <section key={tag} data-tag={tag}>
            <header className={styles.header}>
              <KtText fontSize="small">{tag}</KtText>
            </header>
            {countries.map(({ code, name }) => (
              <KtGestureDetector
                key={name}
                className={styles.row}
                onTap={() => KtRouter.pop(view, { tag, name, code } satisfies CountryInfo)}
              >
                <KtText fontSize="small" className={styles.code}>
                  +{code}
                </KtText>
                <KtText fontSize="small">{name}</KtText>
              </KtGestureDetector>
            ))}
          </section>
        ))}
      </div>
      <IndexBar tags={groups.map(({ tag }) => tag)} onChoose={goTo} />
    </KtScaffold>
  );
}

/** A finger that slides along the letters takes the list with it. */
function IndexBar({ tags, onChoose }: { tags: string[]; onChoose: (tag: string) => void }) {
  const [held, setHeld] = useState<string | null>(null);
  const choose = (event: PointerEvent<HTMLElement>) => {
    const { top, height } = event.currentTarget.getBoundingClientRect();
    const place = Math.floor(((event.clientY - top) / height) * tags.length);
    const tag = tags[Math.max(0, Math.min(tags.length - 1, place))];
    if (tag === held) return;
    setHeld(tag);
    onChoose(tag);
  };
  const letGo = () => setHeld(null);
  return (
    <nav
      className={styles.index}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId);
        choose(event);
      }}
      onPointerMove={(event) => held && choose(event)}
      onPointerUp={letGo}
      onPointerCancel={letGo}
    >
      {tags.map((tag) => (
        <span key={tag} className={tag === held ? styles.held : undefined} data-letter={tag}>
          {tag}
        </span>
      ))}
    </nav>
  );
}
