import { type ReactNode, useEffect, useEffectEvent } from 'react';
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { SearchIcon } from '../../ui/display/icons.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { CommonTextFieldClearIcon, KtTextField } from '../../ui/forms/KtTextField.tsx';
import { useTypedSearch } from '../../ui/forms/useTypedSearch.ts';
import { TeammateCard } from '../shared/people/TeammateCard.tsx';
import styles from './PlayerSearch.module.css';

export type FoundPlayer = Pick<SingUpTeammateInfo, 'uid' | 'name' | 'icon' | 'phone'>;

type Options = {
  /** What a screen reader calls the field. */
  label?: string;
  search: (keyword: string) => Promise<FoundPlayer | undefined>;
  /** Nobody is found until the search for just this text has answered. */
  onChanged: (keyword: string, player?: FoundPlayer) => void;
  /** What stands at the end of the player's card. */
  children?: ReactNode;
};

/** Finds a player by user id or phone number. */
export function PlayerSearch({ label, search, onChanged, children }: Options) {
  const { text: keyword, found: player, type } = useTypedSearch(search);
  const tell = useEffectEvent(onChanged);
  useEffect(() => tell(keyword, player), [keyword, player]);
  return (
    <div className={styles.search}>
      <KtTextField
        label={label}
        hint="请输入选手ID或者手机号码"
        keyboardType="numeric"
        maxLength={11}
        minHeight={40}
        bgColor="var(--bar)"
        clearIcon={<CommonTextFieldClearIcon />}
        suffix={keyword ? undefined : <SearchIcon size={16} color="var(--text-dim)" />}
        onTextChange={type}
      />
      {player ? (
        <TeammateCard teammate={player}>{children}</TeammateCard>
      ) : (
        keyword && (
          <KtText color="var(--alert)" fontSize="small" maxLines={2}>
            • 该选手不存在，请输入正确的ID或手机号
          </KtText>
        )
      )}
    </div>
  );
}
