import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { QualificationType } from '../../common/enums.ts';
import { PropListEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { ConfigData, QualificationOption } from '../../state/create_match/options.ts';
import { read } from '../../state/holder.ts';
import { DropDownMenuList } from '../../ui/forms/DropDownMenuList.tsx';
import { KtFormItem } from '../../ui/forms/KtFormItem.tsx';
import { KtFormTextField } from '../../ui/forms/KtFormTextField.tsx';
import { KtMultiSelect } from '../../ui/forms/KtMultiSelect.tsx';
import { digitsOnly, KtTextController } from '../../ui/forms/text.ts';
import { useLoaded } from '../../ui/useLoaded.ts';
import { AreaWrapper, fieldLook, HorizontalItemWrapper, SettingChoice, SwitchRow, Unit } from './rows.tsx';
import { change, useSetting } from './settings.ts';

/** Who may sign up: everybody, or only members from a level on, owners of a card, or both. */
export function QualificationTypeWidget() {
  const cards = useCards();
  const isFree = useSetting('qualificationOption') !== QualificationOption.vipOrCard;
  const level = useSetting('vipFreeLevel') ?? 0;
  // Whoever turns it off and on again finds the same level.
  const [lastLevel, setLastLevel] = useState(level || 1);
  return (
    <>
      <SettingChoice name="qualificationOption" title="报名条件" options={ConfigData.qualificationOptionList} />
      {!isFree && (
        <AreaWrapper>
          <SwitchRow
            title="会 员"
            isSubRow
            value={level > 0}
            onChanged={(isOn) => change({ vipFreeLevel: isOn ? lastLevel : 0 })}
          />
          {level > 0 && (
            <HorizontalItemWrapper title="选择会员" isSubRow>
              <KtMultiSelect
                label="选择会员"
                items={ConfigData.vipLevelList()}
                value={level}
                onChanged={(vipFreeLevel) => {
                  setLastLevel(vipFreeLevel);
                  change({ vipFreeLevel });
                }}
              />
            </HorizontalItemWrapper>
          )}
          <Card cards={cards} />
        </AreaWrapper>
      )}
    </>
  );
}

type CardOption = { label: string; value: number };

/** What the organiser can ask for; also what the match asks for already, though it is offered no more. */
function useCards(): CardOption[] {
  const matchType = useSetting('matchType') ?? 0;
  const creatorType = useSetting('matchLevel') ?? 0;
  const creatorId = useSetting('creatorId') ?? 0;
  const { data = [], load } = useLoaded(() => HttpApi.getPropList(matchType, creatorType, creatorId));
  useKtEvent(PropListEvent, () => void load());
  const id = useSetting('qualificationId');
  const title = useSetting('qualificationTitle');

  const offered = data.map((card) => ({ label: card.title ?? '--', value: card._id ?? 0 }));
  const isMissing = id !== null && !offered.some(({ value }) => value === id);
  return isMissing ? [{ label: title ?? '--', value: id }, ...offered] : offered;
}

function Card({ cards }: { cards: CardOption[] }) {
  const isOn = useSetting('qualificationType') === QualificationType.card;
  const id = useSetting('qualificationId');
  // The form would give a field that comes back what it once began with.
  const [numText] = useState(() => new KtTextController(String(read(CreateMatchProvider).qualificationNum || '')));
  const card = cards.find(({ value }) => value === id) ?? cards[0];
  const ask = ({ label, value }: CardOption) =>
    change({ qualificationType: 3, qualificationId: value, qualificationTitle: label });
  return (
    <>
      <SwitchRow
        title="资格卡"
        isSubRow
        value={isOn}
        disabled={!card}
        disabledTip="暂无可用资格卡"
        onChanged={(value) => (value ? ask(card) : change({ qualificationType: 0 }))}
      />
      {isOn && (
        <>
          <HorizontalItemWrapper title="选择资格卡" isSubRow>
            <DropDownMenuList
              label="资格卡"
              options={cards}
              value={id}
              expandButtonWidth={40}
              emptyListHintText="暂无可用资格卡"
              onChanged={(picked) => ask(cards.find(({ value }) => value === picked)!)}
            />
          </HorizontalItemWrapper>
          <KtFormItem label="资格卡数量" labelWidth={100} labelWeight={400} labelColor="#63758c" margin="5px 0">
            <KtFormTextField
              {...fieldLook}
              name="qualificationNum"
              textEditingController={numText}
              hint="输入资格卡数量"
              keyboardType="numeric"
              inputFormatters={[digitsOnly]}
              suffix={<Unit>张</Unit>}
              validator={(text) => Number(text) < 1 && '请填写资格卡数量'}
              onTextChange={(text) => change({ qualificationNum: Number(text) })}
            />
          </KtFormItem>
        </>
      )}
    </>
  );
}
