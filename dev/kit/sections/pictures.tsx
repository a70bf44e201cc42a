import { pick } from '../../../src/common/language.ts';
import { KtText } from '../../../src/ui/display/KtText.tsx';
import { KtUpload } from '../../../src/ui/forms/KtUpload.tsx';
import { Case } from '../Gallery.tsx';

const hint = () => (
  <KtText color="var(--text-dim)" fontSize="small">
    {pick('上传头像', '上傳頭像', 'Upload')}
  </KtText>
);

export default function Pictures() {
  return (
    <Case name="KtUpload: empty, round with a picture, with something above it">
      <div style={{ display: 'flex', gap: 12 }}>
        <KtUpload onChange={() => {}} value={null} placeholder={hint()} height={80} borderColor="var(--line)" />
        <KtUpload
          onChange={() => {}}
          value="assets/images/logo.png"
          placeholder={hint()}
          width={80}
          height={80}
          borderRadius={40}
        />
        <KtUpload
          onChange={() => {}}
          value="assets/images/logo.png"
          placeholder={hint()}
          width={80}
          height={80}
          aboveBgSlot={
            <KtText fontSize="tiny" bgColor="rgb(0 0 0 / 60%)" padding="2px 6px">
              {pick('更换头像', '更換頭像', 'Change')}
            </KtText>
          }
        />
      </div>
    </Case>
  );
}
