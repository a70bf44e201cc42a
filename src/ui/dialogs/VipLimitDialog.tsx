/*
 * Explains a refusal that depends on the membership level and leads to the page about levels. A
 * table turns the refusal's code into words and names the field of the error data that holds the
 * limit. The sentence, with the level's icon in its middle, is measured and shrunk to stay on one
 * line.
 */
import { VipLevel } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtButton } from '../display/KtButton.tsx';
import { KtRichText } from '../display/KtText.tsx';
import { useSize } from '../useSize.ts';
import { KtCustomDialog } from './KtCustomDialog.tsx';
import styles from './VipLimitDialog.module.css';

/** What a level of membership doesn't allow, by the code of the refusal, and which of its data is the limit. */
const limits: Record<number, { text: string; key?: string; of?: string }> = {
  [-1025]: { text: '，只能创建', key: 'creator_count', of: '个赛馆！' },
  [-1026]: { text: '，只能加入', key: 'creator_count', of: '个赛馆！' },
  [-1027]: { text: '，只能添加', key: 'creator_limit', of: '个赛馆管理员！' },
  [-1028]: { text: '，不可创建当前赛事类型！' },
};

type Refusal = { code: number; errorData: unknown };

/** The user's level of membership doesn't allow it; another one might. */
export const VipLimitDialog = {
  // To be asked before showing: a code outside the table has no row, and the content would throw
  // when taking it apart.
  isAbout: (code: number) => code in limits,

  show(refusal: Refusal): void {
    KtCustomDialog.show({
      title: '提示',
      content: <Content {...refusal} />,
    });
  },
};

function Content({ code, errorData }: Refusal) {
  const view = useView();
  const [row, { width: room }] = useSize();
  // Both widths are measured so that the line can be scaled: a hint of 400 in a row of 300 gets
  // 0.75. A hint that fits keeps its size and is never enlarged.
  const [hint, { width }] = useSize();
  const { vipLevel } = read(UserInfoProvider);
  const { text, key, of } = limits[code];
  // For -1026 and a creator_count of 3 this is '3个赛馆！'. Object() turns null or undefined into an
  // empty object, so missing data gives 0 instead of an error. A row without a key has no limit to
  // show.
  const limit = key ? `${Object(errorData)[key] ?? 0}${of}` : '';
  const upgrade = () => {
    view.entry.close();
    void KtRouter.goVipIntroPage();
  };
  return (
    <div className={styles.content}>
      <div ref={row} className={styles.row}>
        <div ref={hint} className={styles.hint} style={{ transform: `scale(${width > room ? room / width : 1})` }}>
          <KtRichText fontSize="text" color="var(--text-soft)" spans={[{ text: '您当前等级为' }]} />
          <img src={VipLevel.getVipIcon(vipLevel)} alt={VipLevel.getVipName(vipLevel)} />
          <KtRichText
            fontSize="text"
            color="var(--text-soft)"
            spans={[{ text }, { text: limit, color: 'var(--gold)' }]}
          />
        </div>
      </div>
      <KtButton text="去升级" textSize={15.33} textWeight={400} width={126.67} height={33.33} onTap={upgrade} />
    </div>
  );
}
