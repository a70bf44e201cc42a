import { type ReactNode, useRef, useState } from 'react';
import { logger } from '../../common/logger.ts';
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import { SearchIcon } from '../../ui/display/icons.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { CommonTextFieldClearIcon, KtTextField } from '../../ui/forms/KtTextField.tsx';
import { useDebounceUtil } from '../../ui/useDebounceUtil.ts';
import { TeammateCard } from '../shared/TeammateCard.tsx';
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
  const [keyword, setKeyword] = useState('');
  const [player, setPlayer] = useState<FoundPlayer>();
  const latest = useRef('');
  const debounce = useDebounceUtil();

  const show = (text: string, found?: FoundPlayer) => {
    setKeyword(text);
    setPlayer(found);
    onChanged(text, found);
  };
  const look = async (text: string) => {
    const found = await search(text).catch((e) => logger.error('PlayerSearch e: ', e));
    if (found && latest.current === text) show(text, found);
  };
  const type = (text: string) => {
    latest.current = text;
    show(text);
    debounce.cancel();
    if (text) debounce.run(() => void look(text));
  };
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
