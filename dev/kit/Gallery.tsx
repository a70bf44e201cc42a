/*
 * Gathers the section files into one scrolling page, with a bar to switch the language and enlarge
 * the text. Each section draws its states inside `Case`, which it imports from here, while this
 * module imports the sections: a circle that holds because `Case` is read only when a section
 * renders, not while its module loads.
 */
import type { ComponentType, ReactNode } from 'react';
import { languages } from '../../src/common/language.ts';
import { LanguageProvider } from '../../src/state/account.ts';
import { read } from '../../src/state/holder.ts';
import { KtScaffold } from '../../src/ui/display/KtScaffold.tsx';
import styles from './Gallery.module.css';

/**
 * Eager, so the modules are there at once and `sections` can be built without waiting; tests
 * beside them are left out.
 */
const files = import.meta.glob<{ default: ComponentType }>(['./sections/*.tsx', '!**/*.test.tsx'], { eager: true });
/**
 * `./sections/forms.tsx` becomes `forms`, which serves as heading, React key and the value that
 * `show` is compared with.
 */
const sections = Object.entries(files).map(([file, { default: Section }]) => ({
  name: file.replace(/.*\/(.*)\.tsx/, '$1'),
  Section,
}));

/**
 * Toggles between 1 and 1.3 by reading the inline style of the root element, not the computed one.
 */
const scaleText = () => {
  const { style } = document.documentElement;
  style.setProperty('--text-scale', style.getPropertyValue('--text-scale') === '1.3' ? '1' : '1.3');
};

/**
 * Every component in each of its states. A new file in `sections/` appears by itself; `?show=forms` in the address shows
 * that file alone.
 */
export function Gallery() {
  // A name that matches no file leaves only the bar.
  const only = new URLSearchParams(location.search).get('show');
  return (
    <KtScaffold
      appBar={
        <nav className={styles.bar}>
          {languages.map(({ code, name }) => (
            <button key={code} type="button" onClick={() => read(LanguageProvider).setLocale(code)}>
              {name}
            </button>
          ))}
          <button type="button" onClick={scaleText}>
            Aa
          </button>
        </nav>
      }
    >
      {sections
        .filter(({ name }) => !only || name === only)
        .map(({ name, Section }) => (
          <section key={name} className={styles.section}>
            <h2>{name}</h2>
            <Section />
          </section>
        ))}
    </KtScaffold>
  );
}

/** One state of a component, with a word on which. */
export const Case = ({ name, children }: { name: string; children: ReactNode }) => (
  <div className={styles.case}>
    <h3>{name}</h3>
    {children}
  </div>
);
