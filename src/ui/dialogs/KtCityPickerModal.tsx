/*
 * Lets the user pick province, city and district on three dependent wheels, and hands all three to
 * `onConfirm`. The only state is the row of each wheel; the regions are derived from those rows
 * and the loaded table on every render. Turning a wheel therefore replaces what the wheels below
 * it offer.
 */
import { useState } from 'react';
import { type Province, RegionUtil } from '../../models/region.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { CloseIcon } from '../display/icons.tsx';
import { KtButton } from '../display/KtButton.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtWheel } from '../forms/KtWheel.tsx';
import { useLoaded } from '../useLoaded.ts';
import styles from './KtCityPickerModal.module.css';
import { KtSheet } from './KtSheet.tsx';

type Choose = (province: Province, city: Province, area: Province) => void;

/** Three wheels to choose a place in China, down to the district. */
export const KtCityPickerModal = {
  show(onConfirm: Choose): void {
    stack.push({ kind: 'sheet', content: <CityPicker onConfirm={onConfirm} /> });
  },
};

function CityPicker({ onConfirm }: { onConfirm: Choose }) {
  const view = useView();
  const { data: table } = useLoaded(RegionUtil.getData);
  // Rows of province, city and district, in this order.
  const [rows, setRows] = useState([0, 0, 0]);

  // Until the table is loaded this list is empty, and so are the two below it, so no wheel is
  // drawn.
  const provinces = Object.values(table?.province ?? {});
  const province = provinces[rows[0]];
  const cities = Object.values(province?.city ?? {});
  const city = cities[rows[1]];
  const areas = Object.values(city?.area ?? {});
  const area = areas[rows[2]];

  const confirm = () => {
    // All three levels are required: a tap before the table is there does nothing and leaves the
    // sheet open.
    if (!province || !city || !area) return;
    onConfirm(province, city, area);
    KtRouter.pop(view);
  };
  // The parent's id in the key makes React build a new wheel when the parent changes, so it starts
  // at its reset row. With rows [2, 3, 4], turning the province wheel to 5 gives [5, 0, 0], and
  // turning the city wheel to 5 gives [2, 5, 0, 0]. The surplus zero is never read, and the next
  // `slice` drops it.
  const wheel = (label: string, level: number, regions: Province[], parent?: Province) =>
    regions.length > 0 && (
      <KtWheel
        key={`${level} ${parent?.id}`}
        label={label}
        items={regions.map(({ name }) => name ?? '')}
        index={rows[level]}
        // What lies below begins anew.
        onChange={(row) => setRows((rows) => [...rows.slice(0, level), row, 0, 0])}
      />
    );
  return (
    <KtSheet className={styles.sheet} title="请选择所在地区" titleStyle={{ fontSize: 'title', fontWeight: 700 }}>
      <KtGestureDetector className={styles.close} label="关闭" onTap={() => KtRouter.pop(view)}>
        <CloseIcon size={18} />
      </KtGestureDetector>
      <div className={styles.wheels}>
        {wheel('省', 0, provinces)}
        {wheel('市', 1, cities, province)}
        {wheel('区', 2, areas, city)}
      </div>
      <KtButton margin="32px 24px" onTap={confirm} />
    </KtSheet>
  );
}
