/*
 * Walks through a guide of three steps, started by the button at the end.
 */
import { useRef } from 'react';
import { KtButton } from '../../../src/ui/display/KtButton.tsx';
import { KtTitle } from '../../../src/ui/display/KtTitle.tsx';
import { KtShowCase, type ShowCaseStep } from '../../../src/ui/feedback/KtShowCase.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

export default function Guide() {
  // The same index picks the ref, the description and the title, so a fourth step needs an entry
  // in all three arrays. `KtShowCase.start` receives the refs in this order.
  const keys = [useRef<ShowCaseStep>(null), useRef<ShowCaseStep>(null), useRef<ShowCaseStep>(null)];
  return (
    <Case name="KtShowCase: three steps">
      {['创建或加入赛馆,和朋友一起打比赛!', long(), '邀请朋友入座,四人成局!'].map((description, i) => (
        <KtShowCase key={description} showcaseKey={keys[i]} description={description} offsetY={-15}>
          <KtTitle title={['赛馆', '赛区', '训练区'][i]} />
          <div style={{ height: 260 }} />
        </KtShowCase>
      ))}
      <KtButton text="KtShowCase.start" onTap={() => void KtShowCase.start(keys)} />
    </Case>
  );
}
