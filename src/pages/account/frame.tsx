/*
 * Holds the shared parts of the account pages: their scaffold, the heading, the links to other
 * forms and the consent line. Only the consent has state, which lives in `AgreementStatusProvider`
 * and is mirrored in `KtLocalStorage`, so that a choice made on one page is there for the next and
 * for a later start.
 */
import type { ReactNode } from 'react';
import { KtLocalStorage } from '../../common/store.ts';
import { useFirstFrame } from '../../navigation/hooks.ts';
import { AgreementStatusProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { type Agreement, openAgreement } from '../../ui/dialogs/AgreementText.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtCheckBox } from '../../ui/forms/KtCheckBox.tsx';
import styles from './frame.module.css';

/** What the pages on the way into an account stand in. */
export const AccountFrame = ({ children, bottom }: { children: ReactNode; bottom?: ReactNode }) => (
  <KtScaffold appBar={<KtAppBar bgColor="none" />} bgColors={['#000', 'var(--page)']} bottomNavigationBar={bottom}>
    {children}
  </KtScaffold>
);

/** The consent at the foot of the forms. */
export function AgreementView() {
  const status = useHolder(AgreementStatusProvider);
  // Until an answer is known, the box counts as not ticked.
  const isAgree = status.agreed ?? false;
  // Brings the stored choice into the holder after the first frame; nothing stored counts as no
  // consent.
  useFirstFrame(async () => status.setAgreed((await KtLocalStorage.getAgreementViewState()) ?? false));

  // The holder is set first so that the box changes at once, without waiting for the storage.
  const setAgree = (agreed: boolean) => {
    status.setAgreed(agreed);
    void KtLocalStorage.setAgreementViewState(agreed);
  };
  // The words around the links act as the label of the box: a tap on them turns the consent over,
  // as one on the box does.
  const plain = (text: string) => (
    <KtGestureDetector tapSound={false} onTap={() => setAgree(!isAgree)}>
      <KtText color="var(--text-dim)" fontSize={12.67} fontWeight={300}>
        {text}
      </KtText>
    </KtGestureDetector>
  );
  // A link opens its text and leaves the consent as it is, which is why the sentence is cut into
  // separate tap areas.
  const link = (text: Agreement) => (
    <KtGestureDetector onTap={() => openAgreement(text)}>
      <KtText color="var(--text-soft)" fontSize={12.67}>
        {text}
      </KtText>
    </KtGestureDetector>
  );
  return (
    <footer className={styles.agreement}>
      <KtCheckBox value={isAgree} onChanged={setAgree} label="我已阅读并同意《运动员声明》和《隐私政策》" />
      <span className={styles.gap} />
      {plain('我已阅读并同意')}
      {link('《运动员声明》')}
      {plain('和')}
      {link('《隐私政策》')}
    </footer>
  );
}

/**
 * The left link is optional and is drawn only for a text that isn't empty; `onTapByLeft` without
 * `leftText` has no effect. The right one is always there.
 */
type Links = { leftText?: string; onTapByLeft?: () => void; rightText: string; onTapByRight: () => void };

/** Where else to go from a form. */
export const QuickAccessView = ({ leftText, onTapByLeft, rightText, onTapByRight }: Links) => (
  <div className={styles.links}>
    {leftText && (
      <KtGestureDetector onTap={onTapByLeft}>
        <KtText color="var(--text-dim)" fontSize={12.67} fontWeight={300}>
          {leftText}
        </KtText>
      </KtGestureDetector>
    )}
    <KtGestureDetector className={styles.right} onTap={onTapByRight}>
      <KtText color="var(--text-soft)" fontSize={12.67} fontWeight={300}>
        {rightText}
      </KtText>
    </KtGestureDetector>
  </div>
);

export const HintLayout = ({ title, description }: { title: string; description: string }) => (
  <header className={styles.hint}>
    <KtText color="var(--text)" fontSize={32} fontWeight={600} maxLines={2}>
      {title}
    </KtText>
    <KtText color="#7f7f7f" fontSize={13.33} fontWeight={300} maxLines={3} marginTop={6.67}>
      {description}
    </KtText>
  </header>
);
