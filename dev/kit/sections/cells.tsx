/*
 * Sets the small display components side by side in their ordinary and awkward states: overlong
 * texts, large counts, missing parts. Nearly everything is fixed markup with handlers that do
 * nothing; the option overlay alone keeps a choice, held in the state of `Cells`. The overlong
 * text comes from `long()`, called while rendering, so it is picked again with each render instead
 * of being frozen when the module loads.
 */
import { useState } from 'react';
import { pick } from '../../../src/common/language.ts';
import { KtBadge } from '../../../src/ui/display/KtBadge.tsx';
import { KtCell } from '../../../src/ui/display/KtCell.tsx';
import { KtDottedBorder } from '../../../src/ui/display/KtDottedBorder.tsx';
import { KtEasyTable } from '../../../src/ui/display/KtEasyTable.tsx';
import { KtImage } from '../../../src/ui/display/KtImage.tsx';
import { KtLine } from '../../../src/ui/display/KtLine.tsx';
import { KtText } from '../../../src/ui/display/KtText.tsx';
import { KtTitle } from '../../../src/ui/display/KtTitle.tsx';
import { CardWords, ListCard } from '../../../src/ui/display/ListCard.tsx';
import { KtOptionOverlay } from '../../../src/ui/feedback/KtOptionOverlay.tsx';
import { KtPopup, KtTips } from '../../../src/ui/feedback/KtPopup.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

/**
 * A function rather than a shared element, since both the title's tips and `KtTips.createMatch`
 * want the content of a bubble. Ten lines are allowed so that the long text can wrap instead of
 * being cut after a few.
 */
const tip = () => (
  <KtText fontSize="small" maxLines={10} padding="10px 12px">
    {long()}
  </KtText>
);

/**
 * The samples come in pairs that differ in one respect, so keep both halves when changing one.
 * Badges go from 99 to 100 to show the step from two digits to three. `KtPopup.text` takes the
 * element to draw and the same words again as a string, and the two must agree. In the second
 * table `flexList` names a share for the first of three columns only, and the last table has a
 * heading but no records.
 */
export default function Cells() {
  // Holds the `value` of the chosen option, not its index: 1 starts on the first option, and
  // picking the second stores 2, which comes back in as `value`. A start that equals neither would
  // leave the overlay without a matching option.
  const [filter, setFilter] = useState(1);
  return (
    <>
      <Case name="KtCell">
        <KtCell title={pick('账号与安全', '賬號與安全', 'My account')} value="3" borderBottom onTap={() => {}} />
        <KtCell title={pick('消息', '消息', 'Messages')} badge={5} borderBottom />
        <KtCell title={pick('消息', '消息', 'Messages')} badge={120} value="左" valueAlign="left" borderBottom />
        <KtCell title={long()} value={long()} isLink={false} bgColor="var(--card)" />
      </Case>
      <Case name="ListCard, CardWords">
        <ListCard onTap={() => {}}>
          <CardWords title={long()}>
            <KtText fontSize="small" color="var(--text-dim)">
              2026-12-31
            </KtText>
          </CardWords>
          <KtImage src="assets/images/logo.png" width={70} height={70} borderRadius={6} />
        </ListCard>
      </Case>
      <Case name="KtTitle">
        <KtTitle title={pick('近期比赛', '近期比賽', 'Coming matches')} />
        <KtTitle title={pick('排名', '排名', 'Ranking')} needDefaultRightSlot onTapByRight={() => {}} />
        <KtTitle title={pick('积分', '積分', 'Points')} titleTips={tip()} />
        <KtTitle title={long()} needDefaultRightSlot titleRightSlot={<KtBadge value={3} />} />
      </Case>
      <Case name="KtBadge: dot, 0, 1, 99, 100">
        <div style={{ display: 'flex', gap: 12, alignItems: 'center' }}>
          <KtBadge mode="dot" />
          <KtBadge value={0} />
          <KtBadge value={1} />
          <KtBadge value={99} />
          <KtBadge value={100} />
        </div>
      </Case>
      <Case name="KtLine">
        <KtLine color="#2c343b" />
      </Case>
      <Case name="KtDottedBorder: round, square">
        <KtDottedBorder radius={12} strokeWidth={1}>
          <KtText padding={16}>{long()}</KtText>
        </KtDottedBorder>
        <br />
        <KtDottedBorder radius={0} strokeWidth={2}>
          <KtText padding={16}>掼蛋</KtText>
        </KtDottedBorder>
      </Case>
      <Case name="KtEasyTable: equal columns, shares, long texts, no rows">
        <div style={{ display: 'grid', gap: 12 }}>
          <KtEasyTable
            columns={['游次', '升级数']}
            records={[
              ['头游、二游', '+3'],
              ['头游、三游', '+2'],
            ]}
          />
          <KtEasyTable columns={['选手', '积分', '级差分']} records={[[long(), '+2', '+17']]} flexList={[3]} />
          <KtEasyTable columns={['比赛桌数 - 1 = 顶分']} records={[]} titleColor="var(--text-soft)" />
        </div>
      </Case>
      <Case name="KtPopup.text: cut short, short enough">
        {KtPopup.text(<KtText>{long()}</KtText>, long())}
        {KtPopup.text(<KtText>短文字</KtText>, '短文字')}
      </Case>
      <Case name="KtTips.createMatch">{KtTips.createMatch(tip())}</Case>
      <Case name="KtOptionOverlay">
        <KtOptionOverlay
          options={[
            { label: pick('总积分', '總積分', 'All points'), value: 1 },
            { label: pick('年度积分', '年度積分', 'This year'), value: 2 },
          ]}
          value={filter}
          onSelected={setFilter}
          width={110}
          height={30}
          fontSize={12}
          iconSize={12}
          padding="0 10px"
          decoration={{ background: 'var(--card)', borderRadius: 4 }}
          menuDecoration={{ background: 'var(--raised)', borderRadius: 4 }}
        />
      </Case>
    </>
  );
}
