/*
 * Chooses the sheet of scoring rules that fits a match and lays it out as headings, paragraphs and
 * small tables. ScoreRules hands its three codes to sheetOf, which picks one of the sheets; these
 * are fixed text without state. They are put together from the small building blocks at the end,
 * where the tables that several sheets share are kept once. Nothing is calculated here: the
 * numbers are what players read, so a change in the real scoring has to be carried over by hand.
 */
import type { ReactNode } from 'react';
import { GameType, PerRoundMode, PlayerMatchType } from '../../common/enums.ts';
import { KtEasyTable } from '../../ui/display/KtEasyTable.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './ScoreRules.module.css';

/**
 * Plain codes as the match carries them, compared below with the values of the enums.
 */
type Rules = { gameType: number; playerMatchType: number; perRoundMode: number };

/** How a match is scored and ranked. */
export const ScoreRules = (rules: Rules) => <div className={styles.rules}>{sheetOf(rules)}</div>;

/**
 * A game type that none of the branches knows yields undefined, which React renders as an empty
 * sheet. The player match type matters to fourPersonIndividual alone, and the round mode to
 * doubleTeams alone.
 */
function sheetOf({ gameType, playerMatchType, perRoundMode }: Rules): ReactNode {
  // Any other code, an unknown one included, counts as changing teammates and gets the sheet with
  // plus and minus points.
  const isFixedTeammates = playerMatchType === PlayerMatchType.fixedTeammates;
  const isOverA = perRoundMode === PerRoundMode.overA;
  // These two are asked through helpers instead of by a case, and they return before the switch is
  // reached, so they win over any case with the same code.
  if (GameType.isDuplicatePair(gameType)) return <BuildTwoPersonSwissScoreRule />;
  if (GameType.isTeamOfFour(gameType)) return <BuildFourPersonSwissScoreRule />;
  switch (gameType) {
    case GameType.fourPersonIndividual:
      return isFixedTeammates ? (
        <BuildFourPersonFixedTeammatesScoreRule />
      ) : (
        <BuildFourPersonNonFixedTeammatesScoreRule />
      );
    case GameType.singlePlayerPoints:
      return <BuildSinglePointScoreRule />;
    case GameType.doubleTeams:
      return isOverA ? <BuildTwoPersonNonDuplexOverAScoreRule /> : <BuildTwoPersonNonDuplexScoreRule />;
  }
}

/**
 * A worked example: with 5 tables the top is 5 - 1 = 4. A pair that beats two others and ties with
 * one has 2 + 0.5 = 2.5 match points, and 2.5 ÷ 4 = 62.5%. If that were its average for the round,
 * it would earn +2 and the other side 0. Both sides' points add up to 2 in each row. Exactly 55%
 * belongs to the first row and exactly 51% to the second. Tables with no records serve to frame a
 * formula in their heading.
 */
const BuildTwoPersonSwissScoreRule = () => (
  <>
    <Title number="1" title="升级数计算规则" />
    <LevelUps />
    <Title number="2" title="场分计算规则" marginTop={23} />
    <Words>
      每轮全场打同样的牌，每轮打完后，先将同一方位所有运动员每副牌的比赛分(MP)换算成比赛分率，再算出每轮平均得分率(MP率)，最后根据每轮平均得分率所在区间给予相应的场分。
    </Words>
    <SubTitle number="2.1" title="比赛分" />
    <Table
      columns={['同方位每副牌的升级数相比', '比赛分']}
      records={[
        ['相等', '+0.5'],
        ['高于其他队', '每高过1队则+1分'],
      ]}
      titleFontSize="small"
    />
    <SubTitle number="2.2" title="顶分" />
    <Table
      columns={['比赛桌数 - 1 = 顶分']}
      records={[['例：5桌参赛：5 - 1 = 4（顶分）']]}
      titleColor="var(--text-soft)"
      firstContentColor="var(--text-off)"
    />
    <SubTitle number="2.3" title="比赛分率" />
    <Table columns={['比赛分 ÷ 顶分 × 100% = 比赛分率']} records={[]} titleColor="var(--text-soft)" />
    <SubTitle number="2.4" title="每轮平均得分率" />
    <Table columns={['每副牌比赛分率相加 ÷ 打牌副数 = 每轮平均得分率']} records={[]} titleColor="var(--text-soft)" />
    <SubTitle number="2.5" title="场分" />
    <Table
      columns={['每轮平均得分率', '我方场分', '对方场分']}
      records={[
        ['每轮平均得分率 ≥ 55%', '+2', '0'],
        ['51% ≤ 每轮平均得分率 < 55%', '+1.5', '+0.5'],
        ['49% < 每轮平均得分率 < 51%', '+1', '+1'],
      ]}
      flexList={[12, 4, 4]}
      contentFontSize="small"
    />
    <Title number="3" title="排名规则" />
    <Words>依次根据场分、平均得分率、胜轮数、平轮数、升级数、对手分和上一轮排名确定名次。</Words>
  </>
);

/**
 * Both rooms of a team are added up before teams are compared, and the difference is then
 * converted by a table that the text names but doesn't repeat. JSX folds the line breaks of the
 * source into spaces, so the break between the two sentences has to be a string of its own.
 */
const BuildFourPersonSwissScoreRule = () => (
  <>
    <Title number="1" title="升级数计算规则" />
    <Words>
      每轮全场同牌，每轮打完后，将同队的开室和闭室所升的级数相加后进行比较，然后计算级差，再换算成级差分。
      {'\n'}
      级差分采用平台四人复式赛的《级差分表》换算。
    </Words>
    <LevelUps marginTop={7} />
    <Title number="2" title="排名规则" />
    <Words>依次根据级差分、胜轮数、平轮数、升级数、对手分和上一轮排名确定名次。</Words>
  </>
);

/**
 * The chosen multiple is added to the levels, not multiplied with them: first and second place
 * with a multiple of 4 make 3 + 4 = 7. The ranking goes by that sum.
 */
const BuildFourPersonFixedTeammatesScoreRule = () => (
  <>
    <Title number="1" title="升级数计算规则" />
    <LevelUps marginTop={3} />
    <Title number="2" title="过级分计算规则" />
    <Table
      columns={['过级分倍数选择', '过级分']}
      records={[
        ['1', '+1'],
        ['2', '+2'],
        ['4', '+4'],
        ['6', '+6'],
        ['8', '+8'],
      ]}
    />
    <Words marginTop={7} color="var(--gold)">
      总升级数 = 升级数 + 过级分
    </Words>
    <Title number="3" title="排名规则" marginTop={23} rightSlot="根据 升级数+过级分 确定名次。" />
  </>
);

/**
 * The right table mirrors the left row by row: if first and third place win +2, second and fourth
 * lose 2, so the points of both sides cancel out. The tables use KtEasyTable directly, without the
 * wrapper of Table, because the sideBySide box arranges them.
 */
const BuildFourPersonNonFixedTeammatesScoreRule = () => (
  <>
    <Title number="1" title="积分计算规则" />
    <div className={styles.sideBySide}>
      <KtEasyTable
        columns={['游次', '积分']}
        records={[
          ['头游、二游', '+3'],
          ['头游、三游', '+2'],
          ['头游、四游', '+1'],
        ]}
        flexList={[3, 2]}
      />
      <KtEasyTable
        columns={['游次', '积分']}
        records={[
          ['三游、四游', '-3'],
          ['二游、四游', '-2'],
          ['二游、三游', '-1'],
        ]}
        flexList={[3, 2]}
        secondContentColor="#82a1c9"
      />
    </div>
    <Title number="2" title="排名规则" marginTop={23} rightSlot="根据积分确定名次。" />
  </>
);

/**
 * Partners change each round, so points belong to the player and not to a pair: both partners get
 * the full +2 of a win. A bye, or a table where somebody else forfeits, brings the same +2, and 17
 * points of difference with it.
 */
const BuildSinglePointScoreRule = () => (
  <>
    <Title number="1" title="升级数计算规则" />
    <LevelUps marginTop={3} />
    <Title number="2" title="积分计算规则" />
    <Words>每轮重新安排搭档。升级数多的一方为胜，搭档两人各自获得以下积分。</Words>
    <Outcomes marginTop={7} />
    <Title number="3" title="级差分的计算规则" />
    <Words>级差分按《26分制》换算规则计算，搭档两人相同。</Words>
    <Words marginTop={5}>选手弃权或轮空时，积分、级差分的计算规则:</Words>
    <Table
      marginTop={7}
      columns={['选手', '积分', '级差分']}
      records={[
        ['弃权选手', '0', '0'],
        ['同桌其他选手', '+2', '+17'],
        ['轮空选手', '+2', '+17'],
      ]}
    />
    <Title number="4" title="排名规则" />
    <Words>依次根据总积分、级差分、胜轮数、升级数、对手分和上一轮排名确定名次。</Words>
  </>
);

/**
 * Like the sheet for single players, but counted by side, and without a row for a bye. The side
 * that didn't forfeit gets +2, as much as Outcomes gives for a win.
 */
const BuildTwoPersonNonDuplexScoreRule = () => (
  <>
    <Title number="1" title="升级数计算规则" />
    <LevelUps marginTop={3} />
    <Title number="2" title="积分计算规则" />
    <Outcomes />
    <Title number="3" title="级差分的计算规则" />
    <Words>级差分按《26分制》换算规则计算。</Words>
    <Words marginTop={5}>选手弃权时，积分、级差分的计算规则:</Words>
    <Table
      marginTop={7}
      columns={['对局双方', '积分', '级差分']}
      records={[
        ['弃权方', '0', '0'],
        ['非弃权方', '+2', '+17'],
      ]}
    />
    <Title number="4" title="排名规则" />
    <Words>依次根据总积分、级差分、胜轮数、升级数、对手分和上一轮排名确定名次。</Words>
  </>
);

/**
 * There are no points for win or draw here, so the ranking starts with the converted difference. A
 * bye is worth 15 of it, not the 17 that the two sheets above give.
 */
const BuildTwoPersonNonDuplexOverAScoreRule = () => (
  <>
    <Title number="1" title="升级数计算规则" />
    <LevelUps marginTop={3} />
    <Title number="2" title="级差分的计算规则" />
    <Words>级差分采用平台的《级差分表》换算。</Words>
    <Words marginTop={5}>轮空：获得15分级差分</Words>
    <Title number="3" title="排名规则" />
    <Words>依次根据 级差分、胜轮数、升级数、对手分和上一轮排名确定名次。</Words>
  </>
);

// What the sheets are made of

type Spaced = { marginTop?: number };
/**
 * The number is text, so that subheadings can be counted as "2.1".
 */
type Heading = { number: string; title: string };

/**
 * Without a marginTop React sets no inline margin, and the stylesheet keeps its say. The parts are
 * joined with their punctuation here, so "1" and "排名规则" read "1、排名规则:"; callers pass the bare
 * words.
 */
const Title = ({ number, title, marginTop, rightSlot }: Spaced & Heading & { rightSlot?: string }) => (
  <div className={styles.title} style={{ marginTop }}>
    <KtText color="var(--text-soft)" fontSize={13.5}>
      {`${number}、${title}:`}
    </KtText>
    {rightSlot && (
      <KtText color="var(--text-off)" fontSize={13.5}>
        {rightSlot}
      </KtText>
    )}
  </div>
);

const SubTitle = ({ number, title }: Heading) => (
  <KtText className={styles.inner} color="var(--text-off)" fontSize={13.5} marginTop={17} marginBottom={3}>
    {`${number}、${title}:`}
  </KtText>
);

/**
 * The rest of the props is spread last, so a colour that is given replaces the default, as in the
 * gold line about the total. Spread earlier, it would be overruled.
 */
const Words = ({ children, ...look }: Spaced & { color?: string; children: ReactNode }) => (
  <KtText className={styles.inner} color="var(--text-off)" fontSize={13.5} maxLines={100} {...look}>
    {children}
  </KtText>
);

/**
 * The margin goes to the wrapper and everything else to KtEasyTable. Its props are derived from
 * the component, so one that is added there can be used here at once.
 */
const Table = ({ marginTop, ...table }: Spaced & Parameters<typeof KtEasyTable>[0]) => (
  <div className={styles.inner} style={{ marginTop }}>
    <KtEasyTable {...table} />
  </div>
);

/**
 * The levels that the winning side rises, by the places of its two players: first and third make
 * +2.
 */
const LevelUps = (spaced: Spaced) => (
  <Table
    {...spaced}
    columns={['游次', '升级数']}
    records={[
      ['头游、二游', '+3'],
      ['头游、三游', '+2'],
      ['头游、四游', '+1'],
    ]}
  />
);

/**
 * Whatever the result, the two sides share 2 points: 2 + 0 or 1 + 1.
 */
const Outcomes = (spaced: Spaced) => (
  <Table
    {...spaced}
    columns={['胜负', '积分']}
    records={[
      ['胜', '+2'],
      ['平', '+1'],
      ['负', '0'],
    ]}
  />
);
