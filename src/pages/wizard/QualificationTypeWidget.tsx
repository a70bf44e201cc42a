/*
 * Lets the organiser choose the entry condition and writes each choice into the match draft
 * through change. The widget loads the cards on offer once at its top and passes the loader to
 * Card, so the list outlives the rows that come and go with the chosen option. The member level
 * and the card are independent of each other. Since the list may be late, fail or be empty, Card
 * has to cope with a switch that is turned before there is anything to choose.
 */
import { useEffect, useRef, useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { QualificationType } from '../../common/enums.ts';
import { PropListEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { ConfigData, QualificationOption } from '../../state/create_match/options.ts';
import { read } from '../../state/holder.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { DropDownMenuList } from '../../ui/forms/DropDownMenuList.tsx';
import { KtFormTextField } from '../../ui/forms/KtFormTextField.tsx';
import { KtMultiSelect } from '../../ui/forms/KtMultiSelect.tsx';
import { digitsOnly, KtTextController } from '../../ui/forms/text.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { AreaWrapper, fieldLook, HorizontalItemWrapper, SettingChoice, SwitchRow, Unit } from './rows.tsx';
import { change, useSetting } from './settings.ts';

/** Who may sign up: everybody, or only members from a level on, owners of a card, or both. */
export function QualificationTypeWidget() {
  const offered = useOfferedCards();
  const isFree = useSetting('qualificationOption') !== QualificationOption.vipOrCard;
  // Level 0 means that no membership is asked for, so the switch and the level share one setting.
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
                  // Kept apart from the draft, because turning the switch off writes 0 there. With
                  // VIP3 picked, off gives 0 and on again gives 3; with nothing picked before, on
                  // gives 1.
                  setLastLevel(vipFreeLevel);
                  change({ vipFreeLevel });
                }}
              />
            </HorizontalItemWrapper>
          )}
          <Card offered={offered} />
        </AreaWrapper>
      )}
    </>
  );
}

type CardOption = { label: string; value: number };

/** What the organiser can ask for. */
function useOfferedCards() {
  // These three settings say whose cards are asked for; a missing one is sent as 0.
  const matchType = useSetting('matchType') ?? 0;
  const creatorType = useSetting('matchLevel') ?? 0;
  const creatorId = useSetting('creatorId') ?? 0;
  const offered = usePolled(
    async (): Promise<CardOption[]> => {
      const cards = await HttpApi.getPropList(matchType, creatorType, creatorId);
      return cards.map((card) => ({ label: card.title ?? '--', value: card._id ?? 0 }));
    },
    { isCalm: true },
  );
  // The event signals that the cards may have changed, so the list is loaded again.
  useKtEvent(PropListEvent, () => void offered.load());
  return offered;
}

const noCards = '暂无可用资格卡';

/**
 * Holds the card switch and, while it is on, the choice of card and the number wanted.
 */
function Card({ offered }: { offered: ReturnType<typeof useOfferedCards> }) {
  const isOn = useSetting('qualificationType') === QualificationType.card;
  const id = useSetting('qualificationId');
  const title = useSetting('qualificationTitle');
  // What the match asks for already is there, too, though it is offered no more.
  const isMissing = id !== null && !offered.data?.some(({ value }) => value === id);
  // A missing card goes first under its saved title. If the match asks for card 3 and just card 4
  // is offered, the options are 3 and 4.
  const cards = [...(isMissing ? [{ label: title ?? '--', value: id }] : []), ...(offered.data ?? [])];
  const [failures, setFailures] = useState(0);
  // The form would give a field that comes back what it once began with.
  const [numText] = useState(() => new KtTextController(String(read(CreateMatchProvider).qualificationNum || '')));
  // The card already asked for wins over the first in the list, so turning the switch off and on
  // brings back the same one.
  const card = cards.find(({ value }) => value === id) ?? cards[0];
  const ask = ({ label, value }: CardOption) =>
    change({ qualificationType: 3, qualificationId: value, qualificationTitle: label });
  // It may be turned off again, or the form left, before the list has come.
  const turns = useRef(0);
  useEffect(() => () => void turns.current++, []);
  // Each turn takes a new number, and unmounting raises the counter too. After the wait a turn
  // whose number is no longer the latest gives up, so a late list cannot undo a newer choice.
  const turn = async (isWanted: boolean) => {
    const number = ++turns.current;
    if (!isWanted) {
      change({ qualificationType: 0 });
      return;
    }
    // The wait happens only when no card is known yet.
    const found = card ?? (await offered.need())?.[0];
    if (number !== turns.current) return;
    if (found) {
      ask(found);
      return;
    }
    // A new key mounts the switch afresh, which puts it back to the value in the draft. The toast
    // below is for a list that came empty, not for one that failed to load.
    setFailures(failures + 1);
    if (!offered.hasFailed) KtToast.showToast(noCards);
  };
  // The switch is blocked only once a list has come without cards. After a failure it stays
  // usable, so that turning it asks again.
  return (
    <>
      <SwitchRow
        key={failures} // it goes back
        title="资格卡"
        isSubRow
        value={isOn}
        disabled={!card && offered.isSettled && !offered.hasFailed}
        disabledTip={noCards}
        onChanged={(value) => void turn(value)}
      />
      {isOn && (
        <>
          <HorizontalItemWrapper title="选择资格卡" isSubRow>
            <DropDownMenuList
              label="资格卡"
              options={cards}
              value={id}
              expandButtonWidth={40}
              emptyListHintText={noCards}
              onChanged={(picked) => ask(cards.find(({ value }) => value === picked)!)}
            />
          </HorizontalItemWrapper>
          <HorizontalItemWrapper title="资格卡数量" isSubRow>
            <KtFormTextField
              {...fieldLook}
              name="qualificationNum"
              label="资格卡数量"
              textEditingController={numText}
              hint="输入资格卡数量"
              keyboardType="numeric"
              inputFormatters={[digitsOnly]}
              suffix={<Unit>张</Unit>}
              validator={(text) => Number(text) < 1 && '请填写资格卡数量'}
              onTextChange={(text) => change({ qualificationNum: Number(text) })}
            />
          </HorizontalItemWrapper>
        </>
      )}
    </>
  );
}
