/*
 * Lists the user's remarks on other players and lets them be edited in place. Edit mode and the
 * unsent texts are one piece of state: a map that exists only while editing, made and dropped by
 * the button on the right of the bar. Each row finds its own text there by its note object, sends
 * it on confirm or submit, and after a success has the list renewed.
 */
import { useRef, useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { pick } from '../../common/language.ts';
import { textLimits } from '../../common/text_limits.ts';
import type { RemarkInfo } from '../../models/users.ts';
import { useView } from '../../navigation/hooks.ts';
import { CheckIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtTextField } from '../../ui/forms/KtTextField.tsx';
import styles from './PlayNotesPage.module.css';

/** What has been typed for a note and not sent yet. A row that scrolls out of sight forgets it, the page doesn't. */
type Drafts = WeakMap<RemarkInfo, string>;

/** What the user has noted about other players, for nobody else to see. */
export default function PlayNotesPage() {
  const list = useRef<KtListViewState<RemarkInfo>>(null);
  /** There only while notes are edited. */
  const [drafts, setDrafts] = useState<Drafts>();
  // Going into edit mode starts with an empty map, so the fields show the saved remarks;
  // cancelling drops the typed texts of all rows at once. Typing changes the map in place and
  // doesn't render the page.
  return (
    <KtScaffold
      appBar={
        <KtAppBar
          title={pick('备注管理', '備注管理', 'Note')}
          rightText={drafts ? pick('取消', '取消', 'Cancel') : pick('编辑', '編輯', 'Edit')}
          onTapByRight={() => setDrafts(drafts ? undefined : new WeakMap())}
        />
      }
    >
      <KtListView
        ref={list}
        query={KtWsApi.getRemarkList}
        autoPageLoad={false}
        innerPaddingTop={10}
        itemBuilder={(note) => (
          <ItemViewByPlayNotesList note={note} drafts={drafts} refresh={() => void list.current?.renew()} />
        )}
      />
    </KtScaffold>
  );
}

type Options = { note: RemarkInfo; drafts?: Drafts; refresh: () => void };

function ItemViewByPlayNotesList({ note, drafts, refresh }: Options) {
  const { micon, mnick, remark } = note;
  // Made once for both modes: it stands before the text, or inside the field as its prefix.
  const label = (
    <KtText className={styles.label} color="var(--text-dim)" fontSize="small">
      {pick('备注', '備注', 'Remark')}
    </KtText>
  );
  return (
    <div className={styles.card}>
      <KtImage src={micon} avatarMode width={54} height={54} />
      <div className={styles.words}>
        <KtText color="var(--text-soft)" fontSize="text" fontWeight={700}>
          {mnick}
        </KtText>
        {drafts ? (
          <NoteField {...{ note, drafts, refresh, label }} />
        ) : (
          <div className={styles.note}>
            {label}
            <KtText color="#9bb3fa" fontSize="small" maxLines={3}>
              {remark}
            </KtText>
          </div>
        )}
      </div>
    </div>
  );
}

/**
 * Drafts hang on the note object and not on the player's id. When a renewed list brings new
 * objects, the fields start from the remarks these carry.
 */
function NoteField({ note, drafts, refresh, label }: Required<Options> & { label: React.ReactNode }) {
  const view = useView();
  const request = useUserRequest();
  const { dstuid, remark } = note;
  const send = () => {
    // An emptied field is a draft too: '' passes the ?? and is sent, which is how a remark gets
    // cleared. Only where there is no remark and nothing was typed is the text null, and then
    // nothing is sent.
    const text = drafts.get(note) ?? remark;
    if (dstuid === null || text === null) return;
    void request(async () => {
      // If this throws, neither the refresh nor the message is reached, and the draft is still in
      // the map for another try.
      await KtWsApi.modifyRemark(dstuid, text);
      refresh();
      // The field may have gone while the request ran, for instance after a cancel. The list is
      // renewed all the same, but the message is left out.
      if (view.mounted) KtToast.showToast(pick('请求成功', '請求成功', 'Success'));
    });
  };
  return (
    <KtTextField
      value={drafts.get(note) ?? remark ?? ''}
      hint={pick('请输入备注信息', '請輸入備注信息', 'Please enter remark message')}
      maxLength={textLimits.remark}
      bgColor="var(--bar)"
      prefix={label}
      suffix={
        <KtGestureDetector className={styles.confirm} label={pick('确认', '確認', 'Confirm')} onTap={send}>
          <CheckIcon size={18} color="var(--gold)" />
        </KtGestureDetector>
      }
      onTextChange={(text) => drafts.set(note, text)}
      onSubmit={send}
    />
  );
}
