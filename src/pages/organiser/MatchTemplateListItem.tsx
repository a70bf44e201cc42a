/*
 * Shows one template as a card with its game type, its place and the tags from `matchInfoTags`,
 * and offers to change or delete it. Changing hands the whole template to the creation form, and
 * deleting asks for confirmation before it sends the request. The card keeps no state: it draws
 * the template it is given, so the list that holds it has to load again before a change or a
 * deletion shows.
 */
import type { ReactNode } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { GameType, MatchType } from '../../common/enums.ts';
import type { MatchTemplateListItemData } from '../../models/managed_matches.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { FoldableWrap } from '../../ui/display/FoldableWrap.tsx';
import { DeleteIcon, EditIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import styles from './MatchTemplateListItem.module.css';
import { matchInfoTags } from './match_info_tags.ts';

/** A template with what it settles. A tap opens the form with it. */
export function MatchTemplateListItem({ template }: { template: MatchTemplateListItemData }) {
  const view = useView();
  const request = useUserRequest();
  const { id, game_type, match_type, match_level, creator_id } = template;
  // Serves both the card and its edit button. The ids and types go along as separate arguments,
  // with 0 for a missing one, and the template itself goes in the options to fill the form.
  const open = () =>
    void KtRouter.goCreateMatchFirstPage(view, creator_id ?? 0, game_type ?? 0, match_level ?? 0, match_type ?? 0, {
      template,
    });
  const remove = () =>
    KtNoTitleDialog.show(`确定要删除“${GameType.getName(game_type)}”模板吗？`, () => {
      // Runs only once the user has confirmed. The promise is dropped on purpose with `void`:
      // nothing here waits for the result.
      void request(() => HttpApi.deleteMatchTemplate(creator_id ?? 0, id ?? 0, match_level ?? 0));
    });
  // A template of any other type, or of none, is labelled as offline.
  const isOnline = match_type === MatchType.online;
  return (
    <KtGestureDetector className={styles.card} onTap={open}>
      <span className={styles.title}>
        <KtText fontSize="text">{GameType.getName(game_type)}</KtText>
        <KtText
          className={`${styles.place} ${isOnline ? styles.online : ''}`}
          fontSize="tiny"
          fontWeight={700}
          color="#212121"
        >
          {isOnline ? '线上' : '线下'}
        </KtText>
      </span>
      <FoldableWrap>
        {matchInfoTags(template).map((tag) => (
          <KtText key={tag} fontSize={13} color="var(--text-dim)">
            {tag}
          </KtText>
        ))}
      </FoldableWrap>
      <span className={styles.actions}>
        <Action text="修改模板" icon={<EditIcon size={14} />} onTap={open} />
        <Action text="删除模板" icon={<DeleteIcon size={14} />} onTap={remove} />
      </span>
    </KtGestureDetector>
  );
}

/**
 * Both buttons share this look, and the caller decides on the icon and on what a tap does.
 */
const Action = ({ text, icon, onTap }: { text: string; icon: ReactNode; onTap: () => void }) => (
  <KtGestureDetector className={styles.action} onTap={onTap}>
    {icon}
    <KtText fontSize={13} color="var(--gold)">
      {text}
    </KtText>
  </KtGestureDetector>
);
