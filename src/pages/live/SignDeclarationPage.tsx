/*
 * Shows the declaration of the organisers, takes the player's signature and uploads it for the
 * match. One foot button does both steps: while there is no signature it opens the drawing dialog,
 * and afterwards it sends the picture. The drawing is put on a black ground first and kept as a
 * data address, which serves as the preview and as the source of the upload. The page closes from
 * the callback that is handed to the upload, so the signature has to exist before anything can be
 * sent.
 */
import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { createUUID } from '../../common/device.ts';
import { KtTimeUtil } from '../../common/time.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtSignatureDialog } from '../../ui/dialogs/KtSignatureDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUpload } from '../../ui/forms/useUpload.ts';
import { useMatch } from '../shared/matches/useMatch.ts';
import styles from './SignDeclarationPage.module.css';

/** As the organisers have worded it, misprints included. */
const paragraphs = [
  '参加Pemvo电竞损蛋赛事选拔（以下统称“赛事”）的运动员,须签署本声明并同意以下所述条款:',
  '1.参赛运动员须持本人有效身份证件实名参赛并同意Pemvo电竞损蛋赛事组委会（以下统称“举办方”）在赛事筹备、赛事进行过程及赛事结束后进行拍照、报道、摄像摄影及录音，包括但不限于比赛现场和幕后花絮拍摄录制，以及采访录音，举办方可以使月及发表这些作品，并享有知识产权。',
  '2.参赛运动员同意举办方在赛事传播中无偿使用、披露自己的名称、声音、肖像、影像漫画肖像、用户名、署名、风格、特征、言语、习惯用语、游戏策略、底牌信息等，并有权授权第三方变更、修改、校订或曾减，而无须通过参赛运动员任何其他的许可。',
  '3.在赛事期间，参赛运动员同意按照举办方的要求着装,遵守举办方关于使用电子设备服饰的限制性要求，同意在赛事的范围内举办方享有禁止参赛运动员佩戴任何物品的绝对权力。若参赛运动员拒绝服从举办方的旨令，举办方可以立即取消该名参赛运动员的参赛资格，且该名参赛运动员不享有任何申诉权。',
  '4.参赛运动员承诺严格遵守比赛规则,包括不限于《Pemvo电竞损蛋竞赛规则》及举办方发布的其他相关规则，服从裁判判罚，始终尊重裁判员工作人员和其他参赛运动员。',
  '5.参赛运动员承诺本人身体健康状况良好，无任何严重恶性疾病，也未有过突发性恶性疾病的先例，完全适合比赛所需的身体状态方可参赛。运动员须做好自己健康的第一责人，赛中如发生任何身体突发状况不能继续参赛，责任由参赛运动员本人自行承担，不能以此为由向举办方提出索赔要求。',
  '6.赛事期间,参赛运动员应承诺遵守法律,不参与任何形式的赌博博活动，不参与任何场外牌局,经公安机关查处确认违法违规行为属实的参赛运动员，赛事组委会将取消其参赛资格。',
  '7.举办方可以随时将本声明下的相关权利全部或部分分配、转让、许可给任意第三方本声明条款最终解释权归Pemvo电竞损蛋赛事组委会所有。',
  '本人同意声明中的全部内容。',
];

/** Before players sign up they sign what the organisers ask of them. */
export default function SignDeclarationPage({ extra: matchId }: { extra: number }) {
  const view = useView();
  const upload = useUpload();
  // Called for its effect, as the result isn't needed. The browser tests expect an open
  // declaration to close when its match is gone.
  useMatch(matchId);
  /** A data address. */
  const [signature, setSignature] = useState<string>();

  // Takes the picture as an argument instead of reading the state, so the caller has already
  // proved that there is one.
  const confirm = (picture: string) => {
    // Passed on as a function and not as a running promise, which leaves it to `upload` when the
    // work begins.
    const send = async () => {
      // Fetching a data address needs no network: the browser decodes it, and the blob keeps the
      // type image/png.
      const png = await (await fetch(picture)).blob();
      // A new id for each attempt, so a second try doesn't carry the name of the first.
      return HttpApi.uploadSignatureImage(png, `signature_image_${createUUID()}.png`, matchId);
    };
    // Toast and closing are handed over as a callback; run right here, they would come before the
    // upload had finished.
    return upload(send, () => {
      KtToast.showToast('签署成功');
      view.entry.close();
    });
  };
  return (
    <KtScaffold
      appBar={<KtAppBar title="签署声明" />}
      bottomNavigationBar={
        <KtFootButton
          text={signature ? '确认签署' : '签名'}
          onTap={() => {
            // The first tap leads to a drawing, which changes the label and puts the picture into
            // the page; the next tap sends it. The image scrolls itself into view once loaded, so
            // the player sees what is about to be confirmed.
            if (signature) void confirm(signature);
            else KtSignatureDialog.show((drawn) => setSignature(onBlack(drawn)));
          }}
        />
      }
    >
      <div className={styles.card}>
        <KtText fontSize="title" fontWeight={600}>
          参赛运动员声明
        </KtText>
        <i className={styles.line} />
        {paragraphs.map((text) => (
          <KtText key={text} fontSize="small" color="var(--text-dim)" lineHeight={1.8} maxLines={100}>
            {text}
          </KtText>
        ))}
        <KtText fontSize="text">签字:</KtText>
        {signature && (
          <img
            src={signature}
            alt="签字"
            className={styles.signature}
            onLoad={({ currentTarget }) => currentTarget.scrollIntoView({ block: 'center', behavior: 'smooth' })}
          />
        )}
        <KtText fontSize="text">Pemvo电竞掼蛋赛事组委会</KtText>
        <KtText fontSize="text">{KtTimeUtil.timeFormat(KtTimeUtil.getNowBySecond(), 'yyyy年MM月dd日')}</KtText>
      </div>
    </KtScaffold>
  );
}

/** White strokes alone couldn't be read on paper. */
function onBlack(drawing: ImageBitmap): string {
  // The canvas has the size of the drawing, so one pixel stays one pixel and nothing is scaled or
  // cut.
  const canvas = Object.assign(document.createElement('canvas'), { width: drawing.width, height: drawing.height });
  const context = canvas.getContext('2d')!;
  // A new canvas is transparent and its fill style is black unless set, so this lays an opaque
  // black ground. It has to come before the drawing, which it would otherwise paint over.
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(drawing, 0, 0);
  // Without arguments this gives a PNG, in keeping with the file name that `confirm` uses.
  return canvas.toDataURL();
}
