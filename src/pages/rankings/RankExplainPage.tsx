/*
 * Explains the scoring in fixed text, with no request, no state and no calculation. The
 * thresholds, the share of 12.5% and both tables of factors are written out here, so a change in
 * how points are awarded doesn't reach this page unless the words are changed too. Some numbers
 * occur more than once, such as the minimum of 64 players, and have to be changed together. The
 * helpers below merely give titles, paragraphs, points, tips and tables their look.
 */
import type { ReactNode } from 'react';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtEasyTable } from '../../ui/display/KtEasyTable.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtRichText, KtText } from '../../ui/display/KtText.tsx';
import styles from './RankExplainPage.module.css';

/** How the points of the ranking are earned. */
const RankExplainPage = () => (
  <KtScaffold appBar={<KtAppBar title="排行榜说明" />}>
    <div className={styles.page}>
      <Words>赛事排行榜根据玩家在比赛中的表现计算积分，积分累计后进行排名。积分由以下3个因素综合决定:</Words>

      <Title>1、积分奖励圈</Title>
      <Point title="参与门槛">赛事需满足最低参赛人数要求（≥64人），方可开启积分奖励圈机制。</Point>
      <Tip>参赛人数 ≥64 人</Tip>
      <Point title="晋级比例">
        满足基础参赛门槛要求后，按实际参赛人数12.5%确定积分奖励圈名额。排名位列奖励圈名额范围内的参赛者，可获得对应的赛事积分奖励。
      </Point>
      <Tip>奖励圈名额 = 实际参赛人数 × 12.5%</Tip>
      <Point title="比如">
        若某场赛事参赛人数为128人，按12.5%比例计算（128x12.5%=16），赛事排名前16名的参赛者将获得对应积分奖励。
      </Point>

      <Title>2、赛事类型系数</Title>
      <Words>不同赛事类型对应不同的积分倍率:</Words>
      <RankScoreTable
        columns={['赛事', '系数']}
        records={[
          ['官方赛事主赛', '1.5'],
          ['官方赛事附赛', '1.2'],
          ['赛区线下赛事', '1'],
        ]}
      />

      <Title>3、赛事规格系数</Title>
      <KtRichText
        fontSize={13}
        lineHeight={1.6}
        color="var(--text-dim)"
        spans={[
          { text: '赛事参赛人数达到' },
          { text: '64人', color: 'var(--gold)' },
          { text: '及以上方可计入积分排行，人数规模对应额外倍率:' },
        ]}
      />
      <RankScoreTable
        columns={['参赛人数', '系数']}
        records={[
          ['64-128', '1'],
          ['129-256', '1.2'],
          ['257-512', '1.5'],
          ['512以上', '2'],
        ]}
      />

      <Title>积分计算方式</Title>
      <Words color="var(--gold)">单场赛事积分 = 名次基础积分 × 赛事类型系数 × 赛事规格系数</Words>
      <Words>
        总积分为所有赛事积分的累加值，最终按总分高低进行排名 (注：未满足最低参赛人数要求的赛事不纳入积分统计）
      </Words>
    </div>
  </KtScaffold>
);
/**
 * The helpers below are constants, yet the page above may use them: it runs when it is rendered,
 * after the whole module has been evaluated.
 */
export default RankExplainPage;

const Title = ({ children }: { children: string }) => (
  <KtText className={styles.title} color="var(--text-soft)" fontSize="title" fontWeight={500}>
    {children}
  </KtText>
);

/**
 * Dim unless a colour is given, as for the formula in gold. Up to ten lines are allowed, so a
 * longer paragraph needs a higher limit.
 */
const Words = ({ color = 'var(--text-dim)', children }: { color?: string; children: ReactNode }) => (
  <KtText color={color} fontSize={13} lineHeight={1.6} maxLines={10}>
    {children}
  </KtText>
);

/**
 * Title and text are two spans of one rich text, so they run on in the same paragraph. The
 * children go into a span's `text` and therefore have to be a plain string.
 */
const Point = ({ title, children }: { title: string; children: string }) => (
  <KtRichText
    fontSize={13}
    lineHeight={1.6}
    color="var(--text-dim)"
    spans={[{ text: `${title}: ` }, { text: children, color: '#7d8288' }]}
  />
);

/**
 * Repeats the point above it in short form, as a condition or a formula.
 */
const Tip = ({ children }: { children: string }) => (
  <KtText className={styles.tip} color="var(--text-soft)" fontSize={13}>
    {children}
  </KtText>
);

/**
 * Each record needs as many cells as there are columns, two in both tables here. Read together, a
 * main official match with 200 players has the factors 1.5 and 1.2, so its base points count 1.8
 * times.
 */
const RankScoreTable = (table: { columns: string[]; records: string[][] }) => (
  <div className={styles.table}>
    <KtEasyTable {...table} />
  </div>
);
