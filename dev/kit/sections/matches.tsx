import { GameType, VipLevel } from '../../../src/common/enums.ts';
import { ScoreRules } from '../../../src/pages/live/ScoreRules.tsx';
import { GameTypeBuilder } from '../../../src/pages/shared/GameTypeBuilder.tsx';
import { KtImage } from '../../../src/ui/display/KtImage.tsx';
import { Case } from '../Gallery.tsx';

const sheets = [
  { gameType: 1, playerMatchType: 0, perRoundMode: 1 },
  { gameType: 3, playerMatchType: 0, perRoundMode: 1 },
  { gameType: 6, playerMatchType: 3, perRoundMode: 1 },
  { gameType: 6, playerMatchType: 1, perRoundMode: 1 },
  { gameType: 7, playerMatchType: 0, perRoundMode: 1 },
  { gameType: 8, playerMatchType: 0, perRoundMode: 1 },
  { gameType: 8, playerMatchType: 0, perRoundMode: 3 },
];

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
