/*
 * Shows texts, figures, buttons and images with ordinary samples and with ones that strain them,
 * such as a text too long for its button. The page holds no state of its own; the count-down
 * passes its text to a function that draws it.
 */
import { pick } from '../../../src/common/language.ts';
import { KtButton } from '../../../src/ui/display/KtButton.tsx';
import { KtCountDown } from '../../../src/ui/display/KtCountDown.tsx';
import { KtFigures } from '../../../src/ui/display/KtFigures.tsx';
import { KtImage } from '../../../src/ui/display/KtImage.tsx';
import { KtRichText, KtText } from '../../../src/ui/display/KtText.tsx';
import { Case } from '../Gallery.tsx';
import { long } from '../samples.ts';

/**
 * The count-down starts from 7271 seconds, which is 2 hours, 1 minute and 11 seconds. Its onChange
 * returns an element and so decides how the text looks. Only the first button has a tap handler,
 * an empty one.
 */
export default function TextsAndButtons() {
  // The last image points to a local port where normally nothing listens, so it fails without
  // reaching the network. The avatar is given by a number, the logo by its path.
  return (
    <>
      <Case name="KtText: one line, two lines, line breaks in a box">
        <KtText>{long()}</KtText>
        <KtText maxLines={2} color="var(--text-dim)" fontSize="small">
          {long()}
        </KtText>
        <KtText maxLines={3} padding={12} marginTop={8} borderRadius={6} bgColor="var(--card)" fontSize={13}>
          {`1. ${long()}\n2. ${long()}`}
        </KtText>
      </Case>
      <Case name="KtRichText">
        <KtRichText
          fontSize={13}
          spans={[{ text: '获得冠军 ' }, { text: '3', color: 'var(--gold)', fontWeight: 700 }, { text: '/10 次' }]}
        />
      </Case>
      <Case name="KtFigures: a count-down, days, a score">
        <KtCountDown seconds={7271} onChange={(text) => <KtFigures>{text}</KtFigures>} />
        <KtFigures fontWeight={800}>11</KtFigures>
        <KtFigures fontSize={25} fontWeight={700} color="var(--text)">
          3 : 14
        </KtFigures>
      </Case>
      <Case name="KtButton: default, own text, outline, too long">
        <KtButton onTap={() => {}} />
        <KtButton text={pick('登录', '登錄', 'Login')} gradientColors={['#f4eab8', 'var(--gold)']} marginTop={8} />
        <KtButton text="取消" bgColor="none" textColor="var(--gold)" borderWidth={1} marginTop={8} />
        <KtButton text={long()} width={160} marginTop={8} />
      </Case>
      <Case name="KtImage: avatar, asset, failed">
        <div style={{ display: 'flex', gap: 12 }}>
          <KtImage src="7" avatarMode width={48} height={48} borderWidth={1} />
          <KtImage src="assets/images/logo.png" width={48} height={48} borderRadius={8} />
          <KtImage src="http://localhost:1/missing.png" width={48} height={48} />
        </div>
      </Case>
    </>
  );
}
