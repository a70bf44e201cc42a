import type { ComponentType } from 'react';
import * as basic from '../../../src/pages/wizard/basic_settings.tsx';
import { MatchPreview } from '../../../src/pages/wizard/MatchPreview.tsx';
import * as match from '../../../src/pages/wizard/match_settings.tsx';
import * as other from '../../../src/pages/wizard/other_settings.tsx';
import { QualificationTypeWidget } from '../../../src/pages/wizard/QualificationTypeWidget.tsx';
import { defaultsOf } from '../../../src/state/create_match/defaults.ts';
import { CreateMatchProvider } from '../../../src/state/create_match/draft.ts';
import { read } from '../../../src/state/holder.ts';
import { useHolderValue } from '../../../src/state/useHolder.ts';
import { KtButton } from '../../../src/ui/display/KtButton.tsx';
import { KtForm } from '../../../src/ui/forms/KtForm.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

const begin = (gameType: number, matchType = 2) => {
  const basics = { gameType, matchLevel: 3, matchType, creatorId: 100001 };
  read(CreateMatchProvider).begin(basics, defaultsOf(basics, { name: '金陵掼蛋馆', address: long() }));
};
begin(7);

const Rows = ({ rows }: { rows: object }) => (
  <div style={{ padding: '5px 10px', borderRadius: 7, background: 'var(--bar)' }}>
    {(Object.entries(rows) as [string, ComponentType][]).map(([name, Row]) => (
      <Row key={name} />
    ))}
  </div>
);

export default function Wizard() {
  const gameType = useHolderValue(CreateMatchProvider, (draft) => draft.gameType);
  return (
    <>
      <div style={{ display: 'flex', gap: 8 }}>
        {[1, 6, 7, 8].map((type) => (
          <KtButton key={type} text={String(type)} onTap={() => begin(type)} />
        ))}
      </div>
      <KtForm key={gameType}>
        <Case name="Rows of the form">
          <Rows rows={basic} />
          <br />
          <Rows rows={{ QualificationTypeWidget }} />
          <br />
          <Rows rows={match} />
          <br />
          <Rows rows={other} />
        </Case>
      </KtForm>
      <Case name="Preview">
        <MatchPreview />
      </Case>
    </>
  );
}
