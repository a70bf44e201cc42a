/*
 * Shows a dialog in which the user picks one of several venues and applies for it to join a zone.
 * The dialog holds the id of the picked venue, and the rows get told whether they are selected and
 * report taps back. Confirming sends the application for that id and closes the dialog once it has
 * gone through.
 */
import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { isYes } from '../../common/enums.ts';
import type { ApplyCommunityListByUnionItemData } from '../../models/venues.ts';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { CustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { CircleNumber } from '../shared/circles/CircleNumber.tsx';
import styles from './JoinBySelectCommunityDialog.module.css';

type Options = { unionId: number; venues: ApplyCommunityListByUnionItemData[] };

/** Asks which of the user's venues is to join the zone. */
export const JoinBySelectCommunityDialog = {
  show(options: Options): void {
    stack.push({ kind: 'dialog', content: <SelectCommunity {...options} /> });
  },
};

function SelectCommunity({ unionId, venues }: Options) {
  const { entry } = useView();
  const request = useUserRequest();
  // Null means that nothing is picked yet. A single id is kept, so picking another venue replaces
  // the first.
  const [selected, setSelected] = useState<number | null>(null);
  const join = () => {
    // Compares with null and not for falseness, so an id of 0 would still count as a pick. It also
    // narrows the type to a number for the request below.
    if (selected === null) {
      KtToast.showToast('请选择赛馆');
      return;
    }
    // Message and closing wait for the request. If it throws, both are skipped, and the dialog
    // stays open with the pick intact.
    void request(async () => {
      await HttpApi.joinUnion(unionId, selected);
      KtToast.showToast('已发送加入申请');
      entry.close();
    });
  };
  return (
    <CustomDialog title="加入赛区" cancelText="取消" confirmText="确定加入" onConfirm={join}>
      <div className={styles.content}>
        <KtText fontSize="text" color="var(--text-soft)">
          请选择赛馆加入
        </KtText>
        <div className={styles.venues}>
          {venues.map((venue) => (
            <ItemViewByCommunityName
              key={venue._id}
              venue={venue}
              isSelected={venue._id === selected}
              onSelect={setSelected}
            />
          ))}
        </div>
      </div>
    </CustomDialog>
  );
}

/**
 * Selection lives in the dialog, so a row can't know by itself that another one was picked.
 */
type Row = {
  venue: ApplyCommunityListByUnionItemData;
  isSelected: boolean;
  onSelect: (id: number) => void;
};

function ItemViewByCommunityName({ venue: { _id: id, title, image, is_apply }, isSelected, onSelect }: Row) {
  const isApplied = isYes(is_apply);
  // A venue without an id, or with an application already under way, gets no tap handler and so
  // can't change the pick. For instance, if venue 12 is picked and venue 15 has applied, a tap on
  // 15 leaves 12 picked. The applied one stays in the list, with a note that says why it doesn't
  // react.
  return (
    <KtGestureDetector
      className={`${styles.venue} ${isSelected ? styles.selected : ''}`}
      aria-pressed={isSelected}
      onTap={id === null || isApplied ? undefined : () => onSelect(id)}
    >
      <KtImage src={image} avatarMode width={36} height={36} />
      <span className={styles.words}>
        <KtText fontSize="text">{title}</KtText>
        <CircleNumber id={id} />
      </span>
      {isApplied && (
        <KtText color="#5fb878" fontSize="small">
          审批中
        </KtText>
      )}
    </KtGestureDetector>
  );
}
