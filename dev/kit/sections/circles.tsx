/*
 * Shows what the pages about clubs and venues are built from: a divided button, a searchable list
 * with rows that slide open, and the picker of a region. `Members` is a small working list: the
 * search text narrows it through the list's filter, and a deletion edits the list's own items
 * through a ref. `Circles` places it among the other cases and keeps the region last chosen.
 */
import { useRef, useState } from 'react';
import { RegionUtil } from '../../../src/models/region.ts';
import { KtCityPickerModal } from '../../../src/ui/dialogs/KtCityPickerModal.tsx';
import { GradientDividedButton } from '../../../src/ui/display/DividedButton.tsx';
import { AddIcon, EditIcon } from '../../../src/ui/display/icons.tsx';
import { KtButton } from '../../../src/ui/display/KtButton.tsx';
import { KtCell } from '../../../src/ui/display/KtCell.tsx';
import { KtListView } from '../../../src/ui/display/KtListView.tsx';
import { KtSlidable } from '../../../src/ui/display/KtSlidable.tsx';
import { KtTabs } from '../../../src/ui/display/KtTabs.tsx';
import { KtTabView } from '../../../src/ui/display/KtTabView.tsx';
import type { KtListViewState } from '../../../src/ui/display/list_view_state.ts';
import { useTabController } from '../../../src/ui/display/tab_controller.ts';
import { KtSearch } from '../../../src/ui/forms/KtSearch.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

const image = 'assets/images/main/union/icon_join_room_grey.png';

/** People who can be found by their name, and taken out, but for the first. */
function Members() {
  // One controller for the tab bar and the tab view, which is what keeps the two on the same tab.
  const tabs = useTabController();
  const list = useRef<KtListViewState<{ name: string }>>(null);
  const [keyword, setKeyword] = useState('');
  // Thirty people, made anew by each call, so a query knows nothing of earlier removals. Numbers
  // 0, 9, 18 and 27 get an overlong name, the others a short one such as 牌友5.
  const query = async () => Array.from({ length: 30 }, (_, i) => ({ name: i % 9 ? `牌友${i}` : `${i} ${long()}` }));
  // Compares by identity, so `member` must be the very object the list handed to `itemBuilder`.
  // Assigning a new array to `itemList` replaces the rows without a query; the assertions hold
  // because a row can only be deleted once the list is mounted and loaded.
  const remove = (member: { name: string }) => {
    list.current!.itemList = list.current!.itemList!.filter((other) => other !== member);
  };
  // The query ignores the text; `filter` does the narrowing, with the `keyword` of the latest
  // render. `setKeyword` shows only in the next render, whereas `refresh` is called at once.
  const search = (text: string) => {
    setKeyword(text);
    list.current?.refresh();
  };
  return (
    <div style={{ height: 320, display: 'flex', flexDirection: 'column' }}>
      <KtTabs controller={tabs} isScrollable={false} tabs={[{ title: '成员' }, { title: '审批' }]} />
      <KtTabView controller={tabs}>
        <KtListView
          ref={list}
          query={query}
          autoPageLoad={false}
          filter={({ name }) => name.includes(keyword)}
          outerTop={<KtSearch hint="请输入成员用户名或ID" onSearch={search} />}
          itemBuilder={(member, index) => (
            <KtSlidable onDelete={index ? () => remove(member) : undefined}>
              <KtCell title={member.name} borderBottom onTap={() => {}} />
            </KtSlidable>
          )}
        />
        <p>审批</p>
      </KtTabView>
    </div>
  );
}

export default function Circles() {
  const [place, setPlace] = useState('');
  // Joins the three names into one string for the button, which shows its prompt until a place has
  // been chosen.
  const choosePlace = () =>
    KtCityPickerModal.show((province, city, area) =>
      setPlace(RegionUtil.formatRegion({ province: province.name!, city: city.name!, area: area.name! })),
    );
  return (
    <>
      <Case name="GradientDividedButton: two halves, one, with a picture and a long text">
        <GradientDividedButton
          left={{ text: '赛馆管理', icon: EditIcon, badgeValue: 12, onTap: () => {} }}
          right={{ text: '加入赛区', icon: AddIcon, onTap: () => {} }}
        />
        <br />
        <GradientDividedButton left={{ text: '赛馆管理', icon: EditIcon, onTap: () => {} }} />
        <br />
        <GradientDividedButton left={{ text: '加入房间', image, onTap: () => {} }} right={{ text: long() }} />
      </Case>
      <Case name="KtSearch, and KtSlidable in tabs that are swiped: rows but the first show 删除">
        <Members />
      </Case>
      <Case name="KtCityPickerModal">
        <KtButton text={place || '请选择所在地区'} onTap={choosePlace} />
      </Case>
    </>
  );
}
