import styles from './KtEasyTable.module.css';
import { KtText, type TextStyle } from './KtText.tsx';

type Options = {
  /** What stands above each column. */
  columns: string[];
  /** The rows, each with a text for every column. */
  records: string[][];
  /** How the columns share the width; each has the same share unless told otherwise. */
  flexList?: number[];
  titleColor?: string;
  titleFontSize?: TextStyle['fontSize'];
  contentFontSize?: TextStyle['fontSize'];
  firstContentColor?: string;
  /** The colour of all columns but the first. */
  secondContentColor?: string;
};

/** A small table of plain texts with lines between them. */
export function KtEasyTable({
  columns,
  records,
  flexList,
  titleColor = 'var(--text-off)',
  titleFontSize = 13,
  contentFontSize = 13,
  firstContentColor = 'var(--text-soft)',
  secondContentColor = 'var(--gold)',
}: Options) {
  const shares = columns.map((_, i) => (flexList ? (flexList[i] ?? 1) : 2));
  const all = shares.reduce((sum, share) => sum + share, 0);
  return (
    <table className={styles.table}>
      <thead>
        <tr>
          {columns.map((name, i) => (
            <th key={name} style={{ width: `${(100 * shares[i]) / all}%` }}>
              <KtText color={titleColor} fontSize={titleFontSize} fontWeight={400} maxLines={3}>
                {name}
              </KtText>
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {records.map((record) => (
          <tr key={record.join()}>
            {columns.map((name, i) => (
              <td key={name}>
                <KtText color={i ? secondContentColor : firstContentColor} fontSize={contentFontSize} maxLines={3}>
                  {record[i]}
                </KtText>
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}
