/*
 * Edits the awards of a match: a list of saved ones, owned by the caller, and at most one open
 * award held in local state. Opening gives the award and its rewards row ids; the edit components
 * send changes up as update functions or partial values, and closing strips the ids again. Saving
 * closes a copy, checks it, sorts it into the list and hands the whole list to the caller. The
 * open award is also reported to the caller whenever it changes, so that it can come back as the
 * begun one later.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import type { MatchWalletType } from '../../common/enums.ts';
import { textLimits } from '../../common/text_limits.ts';
import { type Rule, ValidatePatterns } from '../../common/validation.ts';
import {
  customizedRewardData,
  emptyMatchAwardData,
  type MatchAwardData,
  type RewardData,
} from '../../models/match_rules.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { AddIcon, RemoveIcon } from '../../ui/display/icons.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { checkAndToast } from '../../ui/forms/check_and_toast.ts';
import { DropDownMenuList } from '../../ui/forms/DropDownMenuList.tsx';
import { KtTextField } from '../../ui/forms/KtTextField.tsx';
import { KtUpload } from '../../ui/forms/KtUpload.tsx';
import { digitsOnly } from '../../ui/forms/text.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { AwardRow } from './AwardRow.tsx';
import styles from './AwardSettings.module.css';
import { type Row, rowOf } from './list_editors.tsx';
import { AreaWrapper, fieldLook } from './rows.tsx';

const pictures = 'assets/images/main/scene_module/';

type Options = {
  /** Whose cards and props can be given away, beside what the organiser thinks up. */
  targetId: number;
  walletType: MatchWalletType;
  value: MatchAwardData[];
  /**
   * Gets the whole new list, never a single award; the one in value is left untouched.
   */
  onChange: (awards: MatchAwardData[]) => void;
  /** The award that was being put together when the form was left. */
  begun: MatchAwardData | null;
  /**
   * Called after mounting and after each change of the open award, with null when none is open.
   */
  onBegun: (award: MatchAwardData | null) => void;
};

/** What the ranks win. An award belongs to the match once it is saved; the open one is only being thought about. */
export function AwardSettings({ targetId, walletType, value, onChange, begun, onBegun }: Options) {
  const wallet = usePolled(() => HttpApi.getMatchWalletInfo(walletType, targetId), { isCalm: true });
  // Read on mounting only: a later change of begun doesn't replace what is being edited.
  const [open, setOpen] = useState(() => begun && openAward(begun));
  // Calls the latest onBegun without being a dependency of the effect. A caller that passes a new
  // function at each render, perhaps because of this very report, doesn't set the effect off
  // again.
  const tell = useEffectEvent(onBegun);
  useEffect(() => tell(open && closedAward(open)), [open]);

  /** The list with the open award, or null if something is wrong with that. */
  const save = (award: OpenAward): MatchAwardData[] | null => {
    // Saving doesn't close the editor; that is left to the callers, which either clear the open
    // award or put the next one in its place.
    const saved = closedAward(award);
    if (!checkAndToast(checklist(saved))) return null;
    // Sorts a copy by first rank: a new award from rank 2 lands between those from 1 and 4. With
    // equal first ranks the new one comes last, as the sort is stable.
    const awards = [...value, saved].toSorted((a, b) => (a.rank_from ?? 0) - (b.rank_from ?? 0));
    onChange(awards);
    // Returned as well, because value still holds the old list until the next render and addNext
    // needs the new one at once.
    return awards;
  };
  const addNext = () => {
    // An open award has to be saved first. If it fails the checks it stays open and no next one is
    // begun.
    const awards = open ? save(open) : value;
    if (!awards) return;
    setOpen(openAward(emptyMatchAwardData(nextRank(awards))));
    void wallet.need();
  };
  const remove = (index: number) => KtNoTitleDialog.show('是否删除该奖项', () => onChange(value.toSpliced(index, 1)));

  const awards = (
    <>
      {value.map((award, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a row has nothing of its own to keep
        <AwardRow key={index} award={award}>
          <KtGestureDetector className={styles.delete} label="删除奖项" onTap={() => remove(index)}>
            <img src={`${pictures}btn_delete_blue.png`} alt="" width={18} height={18} />
          </KtGestureDetector>
        </AwardRow>
      ))}
      {open && (
        <>
          <KtText color="var(--text-soft)" fontSize="text" margin="12px 0">
            奖品编辑
          </KtText>
          <AwardEdit
            key={open.id}
            award={open}
            kinds={[customized, ...(wallet.data ?? [])]}
            onChange={(update) => setOpen((award) => award && { ...award, ...update(award) })}
            onCancel={() => setOpen(null)}
            onSave={() => save(open) && setOpen(null)}
          />
        </>
      )}
      <KtGestureDetector className={styles.add} onTap={addNext}>
        <KtText color="var(--text)" fontSize="text">
          {open ? '添加下一个奖项' : '增加奖项'}
        </KtText>
        <img src={`${pictures}icon_add_circle_blue.png`} alt="" width={16} height={16} />
      </KtGestureDetector>
    </>
  );
  return (
    <>
      <KtText color="var(--text-soft)" fontSize="text" lineHeight={40 / 14}>
        奖励设置
      </KtText>
      {open || value.length > 0 ? <AreaWrapper>{awards}</AreaWrapper> : awards}
    </>
  );
}

/**
 * An award while it is edited. Each reward sits in a row with an id, so that it can be found and
 * keyed even after others before it are removed.
 */
type OpenAward = Omit<MatchAwardData, 'reward_data'> & { id: number; rewards: Row<RewardData>[] };

/**
 * Uses rowOf on the award without its rewards just to get an id, which then serves as the key of
 * AwardEdit. Missing reward data becomes an empty list, and closedAward gives it back as such.
 */
function openAward({ reward_data, ...rest }: MatchAwardData): OpenAward {
  const { id, value } = rowOf(rest);
  return { ...value, id, rewards: (reward_data ?? []).map(rowOf) };
}

/**
 * The reverse of openAward: drops the award's id and unwraps the rewards, leaving plain match
 * data.
 */
const closedAward = ({ id: _, rewards, ...award }: OpenAward): MatchAwardData => ({
  ...award,
  reward_data: rewards.map((row) => row.value),
});

/**
 * One past the highest rank in use, whatever the order of the list: awards for 1 - 1 and 2 - 4
 * give 5. Gaps aren't filled, so 1 - 1 and 5 - 8 give 9. An empty list starts at 1.
 */
const nextRank = (awards: MatchAwardData[]) =>
  awards.length === 0
    ? 1
    : 1 + Math.max(1, ...awards.flatMap(({ rank_from, rank_to }) => [rank_from ?? 0, rank_to ?? 0]));

/**
 * Each rule pairs a condition with the message for its failure. Null ranks count as 0 and fail, as
 * does a range like 3 - 2, while 3 - 3 passes. The last two rules hold for an empty list, which is
 * why emptiness has a rule of its own. Only customized rewards need a name here, and their id of
 * -1 is truthy, so it passes the final rule, where null or 0 fails.
 */
const checklist = ({ rank_from, rank_to, reward_data }: MatchAwardData): Rule[] => [
  [(rank_from ?? 0) > 0 && (rank_from ?? 0) <= (rank_to ?? 0), '请输入正确的名次范围'],
  ValidatePatterns.isNotEmpty(reward_data, '奖品不能为空'),
  [(reward_data ?? []).every(({ id, name }) => id !== customized.id || name), '奖品名称不能为空'],
  [(reward_data ?? []).every(({ id }) => id), '奖品参数错误'],
];

/** What can be won: a card or prop of the organiser's, or anything else. */
type Kind = { id: number | null; type: number | null; title: string | null; image: string | null };
/**
 * Always the first choice in the menu, there even before the wallet has loaded. Its id also
 * decides whether a reward shows the name and picture fields.
 */
const customized: Kind = { id: -1, type: 1, title: '自定义', image: '' };

type EditOptions = {
  award: OpenAward;
  kinds: Kind[];
  /** Told how it changes, as a picture that is uploaded comes when it likes. */
  onChange: (update: (award: OpenAward) => Partial<OpenAward>) => void;
  onCancel: () => void;
  onSave: () => void;
};

function AwardEdit({ award, kinds, onChange, onCancel, onSave }: EditOptions) {
  // Works on the rewards as they are when the update is applied, not when it was made. A picture
  // that finishes uploading late therefore keeps a name typed meanwhile, and if its row is gone no
  // id matches and nothing changes.
  const changeReward = (id: number, values: Partial<RewardData>) =>
    onChange(({ rewards }) => ({
      rewards: rewards.map((row) => (row.id === id ? { id, value: { ...row.value, ...values } } : row)),
    }));
  // Emptying the field reports nothing, since Number would turn the empty text into 0; the award
  // keeps its last number until a digit is typed. A typed 0 does get through and is stopped by the
  // checklist on saving.
  const rank = (name: 'rank_from' | 'rank_to') => (
    <KtTextField
      {...fieldLook}
      label={name === 'rank_from' ? '第一个名次' : '最后一个名次'}
      hint="0"
      value={String(award[name])}
      width={80}
      keyboardType="numeric"
      textInputAction={name === 'rank_from' ? 'next' : 'done'}
      textAlign="center"
      clearable={false}
      paddingLeft={12}
      inputFormatters={[digitsOnly]}
      onTextChange={(text) => text && onChange(() => ({ [name]: Number(text) }))}
    />
  );
  return (
    <div className={styles.card}>
      <Label>名次</Label>
      <div className={styles.ranks}>
        <Label>第</Label>
        {rank('rank_from')}
        <Label>到</Label>
        {rank('rank_to')}
        <Label>名</Label>
      </div>
      <hr />
      <Label>奖品</Label>
      {award.rewards.map(({ id, value }) => (
        <RewardEdit
          key={id}
          reward={value}
          kinds={kinds}
          onChange={(values) => changeReward(id, values)}
          onRemove={() => onChange(({ rewards }) => ({ rewards: rewards.filter((row) => row.id !== id) }))}
        />
      ))}
      <KtGestureDetector
        className={styles.more}
        onTap={() => onChange(({ rewards }) => ({ rewards: [...rewards, rowOf(customizedRewardData())] }))}
      >
        <img src={`${pictures}icon_add_circle_yellow.png`} alt="" width={16} height={16} />
        <KtText color="var(--gold)" fontSize="text" decoration="underline">
          添加奖品
        </KtText>
      </KtGestureDetector>
      <div className={styles.buttons}>
        {button('取消', onCancel)}
        {button('保存', onSave)}
      </div>
    </div>
  );
}

const Label = ({ children }: { children: string }) => (
  <KtText color="var(--text-dim)" fontSize="text">
    {children}
  </KtText>
);

const button = (text: string, onTap: () => void) => (
  <KtButton
    text={text}
    textColor="var(--text)"
    bgColor="transparent"
    borderColor="#63758c"
    borderWidth={0.5}
    height={36}
    onTap={onTap}
  />
);

type RewardOptions = {
  reward: RewardData;
  kinds: Kind[];
  /**
   * Takes only the values that change; changeReward lays them over the rest of the reward.
   */
  onChange: (values: Partial<RewardData>) => void;
  onRemove: () => void;
};

function RewardEdit({ reward, kinds, onChange, onRemove }: RewardOptions) {
  // What was chosen before is there, too, while the others are still asked for, or when it is offered no more.
  const isMissing = !kinds.some(({ id }) => id === reward.id);
  // The menu reads title where a reward has name, so the name is copied over. With reward 42 and a
  // wallet not yet loaded, the choices are the customized one and 42 itself.
  const choices = isMissing ? [...kinds, { ...reward, title: reward.name }] : kinds;
  // The menu gives only an id, so type, name and picture are looked up and replaced together with
  // it. The count isn't among them and survives a change of kind.
  const choose = (kindId: number | null) => {
    const { id, type, title, image } = choices.find((kind) => kind.id === kindId) ?? customized;
    onChange({ id, type, name: title, image });
  };
  // A null count shows as 1. From there plus stores 2, while minus does nothing at 1.
  const num = reward.num ?? 1;
  return (
    <div className={styles.reward}>
      <div className={styles.kind}>
        <KtGestureDetector className={styles.remove} label="移除奖品" onTap={onRemove}>
          <RemoveIcon size={18} />
        </KtGestureDetector>
        <DropDownMenuList
          label="奖品类型"
          options={choices.map(({ id, title }) => ({ label: title ?? '', value: id }))}
          value={reward.id}
          onChanged={choose}
        />
      </div>
      {reward.id === customized.id && (
        <div className={styles.own}>
          <KtTextField
            {...fieldLook}
            label="奖品名称"
            hint="请输入奖品"
            maxLength={textLimits.name}
            value={reward.name ?? ''}
            onTextChange={(name) => onChange({ name: name.trim() })}
          />
          <KtUpload
            value={reward.image}
            onChange={(image) => onChange({ image })}
            width={46.67}
            height={46.67}
            borderRadius={6.67}
            borderColor="#63758c"
            placeholder={
              <span className={styles.upload}>
                <AddIcon size={16} />
                <KtText color="#63758c" fontSize="tiny">
                  上传图
                </KtText>
              </span>
            }
          />
        </div>
      )}
      <div className={styles.number}>
        <Label>数量：</Label>
        <KtGestureDetector label="减少" onTap={() => num > 1 && onChange({ num: num - 1 })}>
          <img src={`${pictures}icon_delete_circle_blue.png`} alt="" width={20} height={20} />
        </KtGestureDetector>
        <KtText color="var(--text)" fontSize="text" textAlign="center">
          {num}
        </KtText>
        <KtGestureDetector label="增加" onTap={() => onChange({ num: num + 1 })}>
          <img src={`${pictures}icon_add_circle_blue.png`} alt="" width={20} height={20} />
        </KtGestureDetector>
        <Label>份</Label>
      </div>
      <hr />
    </div>
  );
}
