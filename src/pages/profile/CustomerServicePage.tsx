/*
 * Loads the customer service data and shows its picture on a card, with a share control below. The
 * card's element is handed to that control through a ref, so heading, code and caption, which lie
 * inside it, belong to what is shared.
 */
import { useRef } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { BottomShareIcon } from '../../ui/share/poster.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import styles from './CustomerServicePage.module.css';

/** Customer service answers in WeChat: the code on the card leads there. */
export default function CustomerServicePage() {
  // Null until the card is mounted; BottomShareIcon gets the ref itself and not the element, so it
  // can look the element up later.
  const card = useRef<HTMLDivElement>(null);
  // Until the data is there, or when it has no image, the place of the code stays empty.
  const { data } = useLoaded(HttpApi.getCustomerServiceInfo, { overlay: true, toast: true });
  return (
    <KtScaffold appBar={<KtAppBar title="联系客服" />}>
      <div ref={card} className={styles.card}>
        <img src="assets/images/main/person_center/customer_service/header.png" alt="" />
        <div className={styles.code}>{data?.image && <KtImage src={data.image} alt="客服微信二维码" />}</div>
        <KtText color="#a6a6a6" fontSize="text" margin="20px 0 27px" textAlign="center">
          微信扫一扫联系客服
        </KtText>
      </div>
      <BottomShareIcon card={card} />
    </KtScaffold>
  );
}
