/*
 * Shows the upload field, the same field inside a form, and an image in two modes. The bare
 * uploads get a fixed value and a callback that does nothing, so this page keeps no chosen
 * picture. In the form case a ref links the button to the form around the field.
 */
import { useRef } from 'react';
import { pick } from '../../../src/common/language.ts';
import { KtButton } from '../../../src/ui/display/KtButton.tsx';
import { KtImage } from '../../../src/ui/display/KtImage.tsx';
import { KtText } from '../../../src/ui/display/KtText.tsx';
import { KtForm, type KtFormState } from '../../../src/ui/forms/KtForm.tsx';
import { KtFormUpload } from '../../../src/ui/forms/KtFormUpload.tsx';
import { KtUpload } from '../../../src/ui/forms/KtUpload.tsx';
import { Case } from '../Gallery.tsx';

/**
 * Both images use this one path at the same size, so they differ in imageMode alone.
 */
const photo = 'assets/images/main/official_match/bg_stage.png';
/**
 * A function and not a constant, so that pick runs at each render and not once when the module
 * loads.
 */
const hint = () => (
  <KtText color="var(--text-dim)" fontSize="small">
    {pick('上传头像', '上傳頭像', 'Upload')}
  </KtText>
);

export default function Pictures() {
  // Null until KtForm has mounted, hence the optional call in onTap. A tap calls validate on the
  // form; the field's validator gives its message for an empty value and false for a filled one.
  const form = useRef<KtFormState>(null);
  // A radius of 40 on a box of 80 by 80 is half its side, which makes the second upload a circle.
  return (
    <>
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
      <Case name="KtFormUpload">
        <KtForm ref={form}>
          <KtFormUpload
            placeholder={hint()}
            height={80}
            borderColor="var(--line)"
            validator={(value) => !value && pick('请上传护照信息页', '請上傳護照信息頁', 'Upload your passport')}
          />
        </KtForm>
        <KtButton marginTop={12} text={pick('保存', '保存', 'Save')} onTap={() => form.current?.validate()} />
      </Case>
      <Case name="KtImage: to be enlarged, to be cut">
        <div style={{ display: 'flex', gap: 12 }}>
          <KtImage src={photo} width={162} height={162} imageMode="gesture" />
          <KtImage src={photo} width={162} height={162} imageMode="editor" />
        </div>
      </Case>
    </>
  );
}
