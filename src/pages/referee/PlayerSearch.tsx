/*
 * Draws a numeric search field and below it the result of the search: a player's card, a message
 * or nothing. The search itself lives in the holder that the caller passes in. Typed text goes
 * into it, and its state comes back to be drawn.
 */
import type { ReactNode } from 'react';
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { useHolder } from '../../state/useHolder.ts';
import { SearchIcon } from '../../ui/display/icons.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { errorMessage } from '../../ui/feedback/request.ts';
import { CommonTextFieldClearIcon, KtTextField } from '../../ui/forms/KtTextField.tsx';
import { phoneDigits } from '../../ui/forms/text.ts';
import type { TypedSearch } from '../../ui/forms/useTypedSearch.ts';
import { TeammateCard } from '../shared/people/TeammateCard.tsx';
import styles from './PlayerSearch.module.css';

export type FoundPlayer = Pick<SingUpTeammateInfo, 'uid' | 'name' | 'icon' | 'phone'>;

type Options = {
  /** What a screen reader calls the field. */
  label?: string;
  /**
   * Made and owned by the caller, who can therefore wait for the same search and read the player
   * found, as a print button beside this field does.
   */
  player: TypedSearch<FoundPlayer>;
  /** What stands at the end of the player's card. */
  children?: ReactNode;
};

/** Finds a player by user id or phone number. */
export function PlayerSearch({ label, player, children }: Options) {
  const { text, found, isSettled, failure, type } = useHolder(player);
  // A player found wins over any message. Without one, a message needs typed text and a search
  // that has settled or failed, so nothing is shown while an answer is pending. The sentence about
  // an unknown player is passed along only for a settled search.
  return (
    <div className={styles.search}>
      <KtTextField
        label={label}
        hint="请输入选手ID或者手机号码"
        keyboardType="numeric"
        inputFormatters={[phoneDigits]}
        maxLength={11}
        minHeight={40}
        bgColor="var(--bar)"
        clearIcon={<CommonTextFieldClearIcon />}
        suffix={text ? undefined : <SearchIcon size={16} color="var(--text-dim)" />}
        onTextChange={type}
      />
      {found ? (
        <TeammateCard teammate={found}>{children}</TeammateCard>
      ) : (
        text &&
        (isSettled || failure !== undefined) && (
          <KtText color="var(--alert)" fontSize="small" maxLines={2}>
            • {errorMessage(failure, isSettled ? '该选手不存在，请输入正确的ID或手机号' : undefined)}
          </KtText>
        )
      )}
    </div>
  );
}
