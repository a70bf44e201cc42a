/*
 * Builds the poster that people share for a venue or a zone. Each exported dialog takes only an
 * id, reads the details held under it, and has QrcodeType make the text for the code. Both go to
 * CirclePoster, which draws the card and the code in one frame and fetches nothing itself.
 */
import { QrcodeType } from '../../../common/qrcode.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../../../state/circles.ts';
import { useHolder } from '../../../state/useHolder.ts';
import { KtText } from '../../../ui/display/KtText.tsx';
import { KtQRCode } from '../../../ui/media/KtQRCode.tsx';
import { BottomAppInfo, PosterFrame } from '../../../ui/share/poster.tsx';
import { type Circle, CircleCard } from './CircleCard.tsx';
import styles from './CirclePoster.module.css';

/**
 * CirclePoster is a const declared further down. That works because it is looked up when this
 * renders, by which time the whole module has run.
 */
export const KtShareCommunityDialog = ({ communityId }: { communityId: number }) => (
  <CirclePoster
    circle={useHolder(CommunityDetailsProvider, communityId)}
    kind="赛馆"
    link={QrcodeType.createShareCommunityQrcodeData(communityId)}
  />
);

export const KtShareUnionDialog = ({ unionId }: { unionId: number }) => (
  <CirclePoster
    circle={useHolder(UnionDetailsProvider, unionId)}
    kind="赛区"
    link={QrcodeType.createShareUnionQrcodeData(unionId)}
  />
);

/** Invites people to a venue or a zone: its code leads there. */
const CirclePoster = ({ circle, kind, link }: Circle & { link: string }) => (
  <PosterFrame>
    <CircleCard {...{ circle, kind }} pictureSize={100} className={styles.card}>
      <KtText color="var(--gold)" fontSize={15} marginTop={10}>
        扫码加入该{kind}！
      </KtText>
      <KtQRCode text={link} size={175} padding={15} borderRadius={10} />
      <div className={styles.foot}>
        <BottomAppInfo />
      </div>
    </CircleCard>
  </PosterFrame>
);
