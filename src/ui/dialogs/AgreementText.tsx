import { servers } from '../../common/servers.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtRichText } from '../display/KtText.tsx';
import styles from './AgreementText.module.css';

/** What a user agrees to, and where on the web site it can be read. */
const agreements = {
  '《运动员声明》': '/dist/athlete-statement.html',
  '《隐私政策》': '/dist/user-terms.html',
};
export type Agreement = keyof typeof agreements;

export const openAgreement = (agreement: Agreement) => void KtRouter.goWebPage(servers.webPage(agreements[agreement]));

export const consentRequest = (open: string, close: string) =>
  `　　请你务必审慎阅读、充分理解${open}运动员声明${close}和${open}隐私政策${close}各条款，包括但不限于：为了更好的向你提供服务，我们需要收集你的设备标识、操作日志等信息用于分析、优化应用性能。你可阅读`;

const plain = { color: 'var(--text-dim)', fontSize: 12.67, fontWeight: 300 };

/** A sentence around the two documents that a user agrees to. Each opens above whatever asks. */
export function AgreementText({ before, after }: { before: string; after: string }) {
  const link = (text: Agreement) => ({
    text,
    color: 'var(--text-soft)',
    fontSize: 12.67,
    onTap: () => openAgreement(text),
  });
  return (
    <KtRichText
      className={styles.text}
      spans={[
        { text: before, ...plain },
        link('《运动员声明》'),
        { text: '和', ...plain },
        link('《隐私政策》'),
        { text: after, ...plain },
      ]}
    />
  );
}
