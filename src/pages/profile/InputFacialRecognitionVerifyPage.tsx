/*
 * Collects name, document type and number, and sends them down one of two ways: a passport goes to
 * submitPassport with its picture, another document to verifyFace. Texts and picture live in the
 * form's own state, while the document type is React state here, because it decides which fields
 * show, what is validated and where the data goes. If the face check cannot be used, verifyFace is
 * given a callback that can switch the same form over to the passport.
 */
import { useRef, useState } from 'react';
import { CertificateType } from '../../common/enums.ts';
import { textLimits } from '../../common/text_limits.ts';
import { useView } from '../../navigation/hooks.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { DropDownMenuList } from '../../ui/forms/DropDownMenuList.tsx';
import { KtForm, type KtFormState } from '../../ui/forms/KtForm.tsx';
import { KtFormItem } from '../../ui/forms/KtFormItem.tsx';
import { KtFormTextField } from '../../ui/forms/KtFormTextField.tsx';
import { KtFormUpload } from '../../ui/forms/KtFormUpload.tsx';
import { RealNameRows } from './RealNameRows.tsx';
import styles from './real_name.module.css';
import { submitPassport, verifyFace } from './real_name.ts';

const { passport } = CertificateType;
/**
 * The options of the menu, in the order shown. The cast gives all values the plain number type,
 * which the state of the chosen type shares.
 */
const types = [CertificateType.mainland, CertificateType.hmt, passport].map((value) => ({
  label: CertificateType.getText(value),
  value: value as number,
}));

/** Who the user is, by a document. A face proves it at once; a passport is looked at by people. */
export default function InputFacialRecognitionVerifyPage() {
  const view = useView();
  const request = useUserRequest();
  const form = useRef<KtFormState>(null);
  // Gives the form its first values. What is typed afterwards is kept by the form and not written
  // back here.
  const user = read(UserInfoProvider);
  // An account that has no document type yet starts with the mainland one.
  const [idType, setIdType] = useState(user.idType ?? CertificateType.mainland);

  // Validation comes first, and a failed field ends the submission before any request. The
  // picture's validator looks at the type: without a picture a passport is stopped, while the same
  // empty field gives false for the other types and lets them through.
  const submit = () => {
    if (!form.current?.validate()) return;
    const { value } = form.current;
    // The type comes from the state and the two texts from the form, so all three are fixed at the
    // tap; a change made while the request runs does not reach it.
    const person = { idType, realName: value('real_name'), idCard: value('id_card') };
    void request(() =>
      idType === passport ? submitPassport(view, person, value('id_photo')) : verifyFace(view, person, offerPassport),
    );
  };
  /** Where no face can be checked, people can still look at a passport. */
  const offerPassport = () => {
    // The check takes time, and the user may have gone on to another page meanwhile; the dialog
    // must not open over that one.
    if (!view.isOnTop) return;
    KtCustomDialog.text('暂时不能用该证件认证。如有护照，可改用护照。', '实名认证', {
      confirmText: '改用护照',
      // Changes the type and nothing else: name and number stay typed, the passport field becomes
      // visible, and the user has to submit again.
      onConfirm: () => setIdType(passport),
    });
  };
  return (
    <KtScaffold
      appBar={<KtAppBar title="实名认证" />}
      bottomNavigationBar={<KtFootButton text="去认证" onTap={submit} />}
    >
      <KtText className={styles.notice} color="var(--text-dim)" fontSize="small" lineHeight={1.7} maxLines={20}>
        根据国家相关法律法规规定以及确保账号的真实性和安全性，需进行本人实名认证，以获得更多操作权限。证件信息绑定后将不可修改，请如实填写。
      </KtText>
      <KtForm ref={form} initialValue={{ real_name: user.mname, id_card: user.idCard, id_photo: user.idPhoto }}>
        <RealNameRows title="基本信息">
          <KtFormItem label="真实姓名" required>
            <TextField name="real_name" hint="请输入您的真实姓名" />
          </KtFormItem>
          <KtFormItem label="证件类型" required>
            <DropDownMenuList label="证件类型" options={types} value={idType} onChanged={setIdType} />
          </KtFormItem>
          <KtFormItem label="证件号码" required>
            <TextField name="id_card" hint="请输入您的证件号码" />
          </KtFormItem>
          {/* Hidden and not gone: a picture that was uploaded is still there for who comes back to it. */}
          <div hidden={idType !== passport}>
            <KtFormItem label="护照信息" required labelOnTop>
              <KtFormUpload
                width={300}
                height={189}
                placeholder={
                  <span className={styles.upload}>
                    <img
                      src="assets/images/main/person_center/facial_recognition_verify/bg_upload_passport.png"
                      alt=""
                    />
                    <KtText color="var(--text-dim)" fontSize="small">
                      请上传身份证明文件
                    </KtText>
                  </span>
                }
                validator={(photo) => idType === passport && !photo && '请上传身份证明文件'}
              />
            </KtFormItem>
          </div>
        </RealNameRows>
      </KtForm>
    </KtScaffold>
  );
}

/** What isn't filled in asks for it again. */
const TextField = ({ name, hint }: { name: 'real_name' | 'id_card'; hint: string }) => (
  <KtFormTextField
    name={name}
    hint={hint}
    maxLength={textLimits[name]}
    paddingLeft={16.67}
    validator={(text) => !text && hint}
  />
);
