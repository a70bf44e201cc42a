/*
 * Renders gallery cases for the widgets that list matches: badges, VIP icons, status blocks, three
 * kinds of list item, a template item and the score rules. The samples are plain objects with the
 * snake_case keys of raw records, and each is put through decode with the model class its view
 * expects, so the same three records serve three different views. Times in them are counted from
 * the moment of rendering. Only the rows for the score rules skip decode, as they are already
 * named like the props they become.
 */
import { GameType, VipLevel } from '../../../src/common/enums.ts';
import { KtTimeUtil } from '../../../src/common/time.ts';
import { decode } from '../../../src/models/fields.ts';
import { UnionListMatch } from '../../../src/models/listed_matches.ts';
import { MatchManagementListItemData, MatchTemplateListItemData } from '../../../src/models/managed_matches.ts';
import { MatchLiveListItemData } from '../../../src/models/match.ts';
import { MatchItemViewByMainPage } from '../../../src/pages/circles/MatchItemViewByMainPage.tsx';
import { ScoreRules } from '../../../src/pages/live/ScoreRules.tsx';
import { MatchItemViewByMatchManage } from '../../../src/pages/organiser/MatchItemViewByMatchManage.tsx';
import { MatchTemplateListItem } from '../../../src/pages/organiser/MatchTemplateListItem.tsx';
import { GameTypeBuilder } from '../../../src/pages/shared/matches/GameTypeBuilder.tsx';
import { MatchItemView } from '../../../src/pages/shared/matches/MatchItemView.tsx';
import { MatchStatusBlock, MatchStatusByMainPage } from '../../../src/pages/shared/matches/MatchStatusBlock.tsx';
import { MatchShowStatus as status } from '../../../src/pages/shared/matches/match_show_status.ts';
import { KtImage } from '../../../src/ui/display/KtImage.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

/**
 * Each row is spread into ScoreRules as its props, and its values joined by commas are the React
 * key, such as "6,3,1" and "6,1,1". The title depends on gameType alone, so those two cases bear
 * the same name; the key still tells them apart. Two rows with three equal values would clash.
 */
const sheets = [
  { gameType: 1, playerMatchType: 0, perRoundMode: 1 },
  { gameType: 3, playerMatchType: 0, perRoundMode: 1 },
  { gameType: 6, playerMatchType: 3, perRoundMode: 1 },
  { gameType: 6, playerMatchType: 1, perRoundMode: 1 },
  { gameType: 7, playerMatchType: 0, perRoundMode: 1 },
  { gameType: 8, playerMatchType: 0, perRoundMode: 1 },
  { gameType: 8, playerMatchType: 0, perRoundMode: 3 },
];

/**
 * Builds three new records at each call. Callers rely on their order: index 2 is drawn as the last
 * of its list, and index 1 gets match_status 6 where the others get 2. The titles serve as React
 * keys, so they have to differ from one another.
 */
const cards = () => {
  const now = KtTimeUtil.getNowBySecond();
  // Fields shared by all three records. With now = 1000 the start is 8200, two hours ahead, and
  // the entry deadline 4600, one hour ahead. Fixed times would sooner or later lie in the past and
  // change what the cards show.
  const match = { icon: '1', game_type: 3, start_time: now + 7200, entry_deadline: now + 3600, signup_status: 1 };
  // The shared fields are spread first, so a record may override them. The first record tries long
  // texts and a count of 200 out of 256; the other two leave out address and counts, which shows
  // the views with those fields absent.
  return [
    { ...match, title: long(), match_mode: 3, entry_count: 200, max_entry_limit: 256, address: long() },
    { ...match, title: '人满即开', match_type: 1, match_mode: 1, qualification_type: 1 },
    {
      ...match,
      title: '资格卡',
      match_type: 1,
      match_mode: 2,
      qualification_type: 3,
      vip_free_level: 2,
      qualification: { num: 2 },
    },
  ];
};

/** With all that a template can settle. */
const template = {
  game_type: 8,
  total_round: 8,
  per_round_mode: 2,
  per_over_option: 'A',
  per_round_count: 12,
  per_round_time: 7200,
  level_card_type: 3,
  pay_tribute_switch: 2,
  real_auth_switch: 2,
  sign_switch: 2,
};

/**
 * Calls cards() once for each list view, so no view gets a record object that another one holds.
 * The status for the organiser's list is added just before decode, because the shared records
 * carry none.
 */
export default function Matches() {
  return (
    <>
      <Case name="GameTypeBuilder">
        <div style={{ display: 'flex', flexWrap: 'wrap', gap: 8 }}>
          {[1, 3, 6, 7, 8, 5].map((gameType) => (
            <GameTypeBuilder key={gameType} gameType={gameType} />
          ))}
        </div>
      </Case>
      <Case name="VipLevel.getVipIcon">
        <div style={{ display: 'flex', gap: 8 }}>
          {[0, 1, 2, 3].map((level) => (
            <KtImage
              key={level}
              src={VipLevel.getVipIcon(level)}
              alt={VipLevel.getVipName(level)}
              width={33.33}
              height={16.67}
            />
          ))}
        </div>
      </Case>
      <Case name="MatchStatusBlock">
        <div style={{ display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: 8 }}>
          {[
            status.notSingedUp,
            status.registered,
            status.checkIn,
            status.enteredGame,
            status.inProgress,
            status.end,
          ].map((one) => (
            <MatchStatusBlock key={one} status={one} />
          ))}
          <MatchStatusByMainPage status={status.inProgress} />
          <MatchStatusByMainPage status={status.end} />
        </div>
      </Case>
      <Case name="MatchItemView">
        {cards().map((match) => (
          <MatchItemView
            key={match.title}
            match={decode(MatchLiveListItemData, match)}
            leftSpacing={0}
            rightSpacing={0}
          />
        ))}
      </Case>
      <Case name="MatchItemViewByMainPage">
        {cards().map((match, i) => (
          <MatchItemViewByMainPage key={match.title} match={decode(UnionListMatch, match)} isLast={i === 2} />
        ))}
      </Case>
      <Case name="MatchItemViewByMatchManage">
        <div style={{ margin: '-16px -10px 0' }}>
          {cards().map((match, i) => (
            <MatchItemViewByMatchManage
              key={match.title}
              match={decode(MatchManagementListItemData, { ...match, match_status: i === 1 ? 6 : 2 })}
              creatorType={3}
              creatorId={0}
            />
          ))}
        </div>
      </Case>
      <Case name="MatchTemplateListItem">
        <MatchTemplateListItem template={decode(MatchTemplateListItemData, template)} />
      </Case>
      {sheets.map((rules) => (
        <Case key={Object.values(rules).join()} name={`ScoreRules: ${GameType.getName(rules.gameType)}`}>
          <div style={{ marginInline: -12 }}>
            <ScoreRules {...rules} />
          </div>
        </Case>
      ))}
    </>
  );
}
