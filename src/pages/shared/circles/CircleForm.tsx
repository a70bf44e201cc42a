/*
 * Lets the user fill in or change a venue's or zone's picture, background, name, region and
 * description. What is shown is put together on each render: a choice made here wins over the
 * value in start, which may change while the page is open. Texts live in controllers, all other
 * choices in one object that holds only what was touched. From these come the question on leaving,
 * and on submit both the full data and the changes alone.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { HttpApi } from '../../../api/http_api.ts';
import { LocalIconUtil } from '../../../common/pictures.ts';
import { newVenueLimits, textLimits } from '../../../common/text_limits.ts';
import type { BackGroundData } from '../../../models/content.ts';
import { RegionUtil } from '../../../models/region.ts';
import { KtCityPickerModal } from '../../../ui/dialogs/KtCityPickerModal.tsx';
import { useLeaveQuestion } from '../../../ui/dialogs/useLeaveQuestion.ts';
import { PictureIcon, UnfoldIcon } from '../../../ui/display/icons.tsx';
import { KtAppBar } from '../../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtScaffold } from '../../../ui/display/KtScaffold.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import { KtTitle } from '../../../ui/display/KtTitle.tsx';
import { KtForm, KtFormField, type KtFormState } from '../../../ui/forms/KtForm.tsx';
import { KtFormErrorText, KtFormItem, KtFormItemTheme } from '../../../ui/forms/KtFormItem.tsx';
import { KtFormTextField } from '../../../ui/forms/KtFormTextField.tsx';
import { CommonTextFieldClearIcon } from '../../../ui/forms/KtTextField.tsx';
import { KtUpload } from '../../../ui/forms/KtUpload.tsx';
import { KtTextController } from '../../../ui/forms/text.ts';
import { useLoaded } from '../../../ui/useLoaded.ts';
import styles from './CircleForm.module.css';
import type { EditDataModel, Region } from './edit_data.ts';
import { SelectBackGroundImageDialog } from './SelectBackGroundImageDialog.tsx';

type Options = {
  kind: '赛馆' | '赛区';
  /** What the form begins with; a new venue has a name at most. */
  start: Partial<EditDataModel>;
  isNew?: boolean;
  /**
   * The name then can't be edited, and its field keeps following start.
   */
  isTitleFixed?: boolean;
  pageTitle: string;
  submitText: string;
  /** Gets what the page shows once name and region are there, and what of it the user has changed. */
  onSubmit: (circle: EditDataModel, changes: Partial<EditDataModel>) => void;
  /** Above the button. */
  children?: ReactNode;
};

/** The page on which a venue is created, or a venue or a zone changed. */
export function CircleForm({ kind, start, isNew = false, isTitleFixed = false, onSubmit, ...options }: Options) {
  const form = useRef<KtFormState>(null);
  const title = useText(start.title, isTitleFixed);
  const memo = useText(start.memo);
  // A key is here only once the user has touched it. A region of null means it was cleared, which
  // is not the same as a missing key.
  const [chosen, setChosen] = useState<Chosen>({});
  const choose = (values: Chosen) => setChosen((before) => ({ ...before, ...values }));
  const { data: backgrounds = [] } = useLoaded(HttpApi.getCommunityBackgroundList, { overlay: true, toast: true });
  const givenRegion = useRegion(start);

  const limits = isNew ? newVenueLimits : textLimits;
  const image = chosen.image ?? start.image ?? '';
  // Tested against undefined, since null is a choice too: with ?? a cleared region would jump back
  // to the given one.
  const region = chosen.region === undefined ? givenRegion : chosen.region;
  // Only undefined counts as not given. An empty address is kept as it is, so no background from
  // the list replaces it.
  const givenBackground =
    start.background === undefined ? undefined : { image: start.background, id: start.backgroundId };
  // A new one gets the first that the server offers.
  const background = chosen.background ?? givenBackground ?? backgrounds[0];
  // Names are compared and submitted without outer spaces, so adding one at the end is no change.
  // The description is taken as typed.
  const name = () => title.text.trim();
  // Spreading false adds nothing, so a key appears only where the text differs from start. Typing
  // something and taking it back leaves no change.
  const typed = (): Partial<EditDataModel> => ({
    ...(name() !== (start.title ?? '').trim() && { title: name() }),
    ...(memo.text !== (start.memo ?? '') && { memo: memo.text }),
  });
  // Keys are counted, not values, so { region: null } from a cleared region asks the question too.
  // So does picking the same picture again.
  useLeaveQuestion(() => Object.keys({ ...typed(), ...chosen }).length > 0);

  /** What was missing is there with its first letter. */
  const settleTitle = () => {
    // Runs on each change of the text, but checks again only while an error is shown. An untouched
    // field therefore doesn't complain before the first submit.
    const field = form.current?.fields.get('title');
    if (field?.errorText) field.validate();
  };
  const submit = () => {
    // validate comes first, so the messages appear at the fields. The region's validator already
    // refuses a missing one; the second test also tells TypeScript that region is not null below.
    if (!form.current?.validate() || !region) return;
    // The background shown is the one submitted, even if it is only the first of the list. Without
    // any, the address is empty and the id null.
    const backdrop = { background: background?.image ?? '', backgroundId: background?.id ?? null };
    // The first argument is complete, the second holds only what the user did. A new venue that
    // keeps the offered background has it in the first and not in the second, since
    // chosen.background is unset.
    onSubmit(
      { title: name(), memo: memo.text, image, ...region.place, ...backdrop },
      {
        ...typed(),
        ...(chosen.image !== undefined && { image }),
        ...chosen.region?.place,
        ...(chosen.background && backdrop),
      },
    );
  };
  // Shared by the fields for the name and the description, so the two look alike.
  const box = {
    margin: '8px 0 0',
    bgColor: 'var(--raised)',
    borderRadius: 6.67,
    clearIcon: <CommonTextFieldClearIcon />,
  };
  return (
    <KtScaffold
      appBar={<KtAppBar title={options.pageTitle} />}
      bottomNavigationBar={
        <>
          {options.children}
          <KtFootButton text={options.submitText} onTap={submit} />
        </>
      }
    >
      <KtForm ref={form}>
        <Pictures
          {...{ kind, isNew, image, background, backgrounds }}
          onImage={(image) => choose({ image })}
          onBackground={(background) => choose({ background })}
        />
        <div className={styles.data}>
          <KtTitle title={`${kind}信息`} />
          <KtFormItemTheme labelWidth={300} labelWeight={500} margin="0 0 16px">
            <div className={styles.fields}>
              <KtFormItem
                label={`${kind}名称`}
                labelOnTop
                required={isNew}
                labelNote={isNew ? undefined : '(限免费更改一次)'}
              >
                <KtFormTextField
                  {...box}
                  name="title"
                  textEditingController={title}
                  hint={`填写${kind}名称`}
                  maxLength={limits.title}
                  disabled={isTitleFixed}
                  disabledBgColor="var(--bar)"
                  valueColor={isTitleFixed ? 'var(--text-dim)' : undefined}
                  minHeight={46.67}
                  validator={(title) => !title && `请${isNew ? '填写' : '输入'}${kind}名称`}
                  onTextChange={settleTitle}
                />
              </KtFormItem>
              <KtFormItem label="所在地区" labelOnTop required={isNew}>
                <RegionField region={region} onChange={(region) => choose({ region })} />
              </KtFormItem>
              <KtFormItem label={`${kind}简介`} labelOnTop margin={0}>
                <KtFormTextField
                  {...box}
                  name="memo"
                  textEditingController={memo}
                  hint={isNew ? '输入简介' : `输入${kind}简介`}
                  maxLength={limits.memo}
                  maxLines={isNew ? 3 : 10}
                />
              </KtFormItem>
            </div>
          </KtFormItemTheme>
        </div>
      </KtForm>
    </KtScaffold>
  );
}

/** What the user has chosen here. All else follows the venue or zone, which others may change meanwhile. */
type Chosen = { image?: string; region?: NamedRegion | null; background?: Picture };

/** A text that others may change, too, until somebody types into its field; and all the time where nobody can. */
function useText(given = '', isFixed = false): KtTextController {
  // The initializer runs once, so the field keeps one controller for as long as the page lives;
  // later values reach it through the effect.
  const [controller] = useState(() => new KtTextController(given));
  // The value that was given last time, by which the effect tells whether the text is still
  // untouched.
  const last = useRef(given);
  // Say 'A' was given and 'B' comes. If the field still holds 'A', it turns to 'B'; if the user
  // has made it 'Ax', it stays. As a layout effect this happens before the browser paints, so the
  // old text isn't seen for a moment.
  useLayoutEffect(() => {
    if (isFixed || controller.text === last.current) controller.setText(given);
    // Moves on even if the user's text was kept, so the next comparison is with the newest value.
    // Should the user type just that value, the field follows again.
    last.current = given;
  }, [controller, given, isFixed]);
  return controller;
}

// The pictures

type Picture = { image: BackGroundData['image']; id?: BackGroundData['id'] };

type PicturesOptions = Pick<Options, 'kind' | 'isNew'> & {
  image: string;
  background?: Picture;
  backgrounds: BackGroundData[];
  onImage: (address: string) => void;
  onBackground: (background: Picture) => void;
};

function Pictures({ kind, isNew, image, background, backgrounds, onImage, onBackground }: PicturesOptions) {
  // A radius of 180 is more than half of the 112 pixels, so a venue's picture is round; a zone's
  // is a square with rounded corners.
  const shape =
    kind === '赛馆' ? { radius: 180, file: 'bg_upload_image' } : { radius: 17, file: 'bg_upload_square_image' };
  // The upload shows what getAvatarIcon finds for the address, or else the address itself. The
  // hint to upload appears only without a picture, the one to change it only on an existing venue
  // or zone.
  return (
    <div className={styles.pictures}>
      <div className={styles.background}>
        {background?.image && <KtImage src={background.image} width={360} height={170} showLoading={false} />}
      </div>
      <KtUpload
        value={LocalIconUtil.getAvatarIcon(image) ?? image}
        onChange={onImage}
        width={112}
        height={112}
        borderRadius={shape.radius}
        placeholder={
          <span className={styles.placeholder}>
            <img src={`assets/images/main/scene_module/${shape.file}.png`} alt="" width={112} height={112} />
            {!image && (
              <KtText fontSize="small" color="var(--text-soft)">
                上传头像
              </KtText>
            )}
          </span>
        }
        aboveBgSlot={
          !isNew && (
            <span className={styles.change}>
              <KtText fontSize="small">更换头像</KtText>
            </span>
          )
        }
      />
      <KtGestureDetector
        className={styles.choose}
        onTap={() => SelectBackGroundImageDialog.show(backgrounds, onBackground)}
      >
        <KtText color="#000" fontSize="small" fontWeight={500}>
          换背景
        </KtText>
        <PictureIcon size={14} color="#000" />
      </KtGestureDetector>
    </div>
  );
}

// The region

/** Where it is, if the table knows that place; otherwise it has to be chosen again. */
function useRegion({ provinceId = 0, cityId = 0, areaId = 0, address }: Options['start']): NamedRegion | null {
  // Codes that start lacks count as 0. All three are in the key because the request depends on
  // each of them.
  const { data: names } = useLoaded(
    () => RegionUtil.getRegionStringByCode({ province: provinceId, city: cityId, area: areaId }),
    { key: `${provinceId} ${cityId} ${areaId}` }, // not every place has an area
  );
  // This holds while the names are still loading as well, so until then the form has no region and
  // submit stops at validation.
  if (!names) return null;
  // An address in start wins over one made from the names; || lets an empty one count as missing.
  const place = { provinceId, cityId, areaId, address: address || RegionUtil.formatRegion(names) };
  return { place, text: RegionUtil.formatRegion(names, { split: true }) };
}
/**
 * The place is what gets submitted, the text only what the field shows.
 */
type NamedRegion = { place: Region; text: string };

function RegionField({ region, onChange }: { region: NamedRegion | null; onChange(region: NamedRegion | null): void }) {
  const choose = () =>
    KtCityPickerModal.show((province, city, area) => {
      // Levels that the picked place lacks become an empty name and the code 0, the same default
      // as in useRegion.
      const names = { province: province.name ?? '', city: city.name ?? '', area: area.name ?? '' };
      const codes = { provinceId: province.id ?? 0, cityId: city.id ?? 0, areaId: area.id ?? 0 };
      // The address is made anew from the picked names, so none of the former one is left beside
      // the new codes.
      onChange({
        place: { ...codes, address: RegionUtil.formatRegion(names) },
        text: RegionUtil.formatRegion(names, { split: true }),
      });
    });
  // With a region the validator returns false, which means no error. The message is also hidden as
  // soon as there is a region, without waiting for the next validation.
  return (
    <KtFormField name="areaStr" validator={() => !region && '请选择所在地区'}>
      {({ errorText }) => (
        <>
          <div className={styles.region}>
            <KtGestureDetector className={styles.place} onTap={choose}>
              <KtText fontSize="text" color={region ? undefined : 'var(--text-off)'}>
                {region?.text ?? '请选择所在地区'}
              </KtText>
              <UnfoldIcon size={16} color="var(--text-dim)" />
            </KtGestureDetector>
            {region && (
              <KtGestureDetector label="清空" onTap={() => onChange(null)}>
                <CommonTextFieldClearIcon />
              </KtGestureDetector>
            )}
          </div>
          <KtFormErrorText text={region ? null : errorText} />
        </>
      )}
    </KtFormField>
  );
}
