/*
 * Changes the user's preferences, nickname, picture and intro, and proves who they are. What shows
 * in the user's own record goes through `changeUser`, which gets a text that names the change, a
 * request that yields user data, and a test that recognises the change in a user record. Pictures
 * are uploaded first, and a later request refers to the upload.
 */
import { RealAuth } from '../../common/enums.ts';
import { RefreshUserInfoEvent } from '../../common/events.ts';
import type { UserInfo } from '../../models/account.ts';
import { call, changeOnce } from '../call.ts';
import { endpoints } from '../endpoints.ts';
import { changeUser } from '../login.ts';

export const updateUserPreferences = (gameSound: number) =>
  call(endpoints.updateUserPreferences, { game_sound: gameSound });

export const updateUserLanguage = (language: number) => call(endpoints.updateUserLanguage, { language });

/**
 * The nickname asked for is spread last and wins over the `mnick` of the reply: if that still says
 * Ann after a change to Bea, the result says Bea.
 */
export const changeNickname = (nickname: string) =>
  changeUser(
    `nickname ${nickname}`,
    async () => ({ ...(await call(endpoints.changeNickname, { nickname })), mnick: nickname }),
    ({ mnick }) => mnick === nickname,
  );

/** Takes the `file` of an uploaded picture, or the number of a built-in one. */
export const changeAvatar = (avatar: string) =>
  changeUser(
    `avatar ${avatar}`,
    () => call(endpoints.changeAvatar, { avatar }),
    ({ micon }) => micon === avatar,
  );

export const changeIntro = (intro: string) =>
  changeUser(
    `intro ${intro}`,
    async () => {
      await call(endpoints.changeIntro, { intro });
      // Carries the intro and nothing else. The cast only satisfies the type, so any other field
      // read from this object is undefined.
      return { intro } as UserInfo;
    },
    (user) => user.intro === intro,
  );

/**
 * A `File` doesn't take over the type of the blob inside it, so the type is passed on by hand;
 * otherwise it would be empty.
 */
export const uploadImage = (image: Blob, fileName: string) =>
  call(endpoints.uploadImage, { upload: new File([image], fileName, { type: image.type }) });

export const getFacialRecognitionVerifyCertifyId = (
  idType: number,
  realName: string,
  idCard: string,
  metaInfo: string,
) =>
  call(endpoints.getFacialRecognitionVerifyCertifyId, {
    id_type: idType,
    real_name: realName,
    id_card: idCard,
    meta_info: metaInfo,
  });

/**
 * Counts as done once `real_auth` is proved. The text that names the change leaves out
 * `certifyId`, so another attempt with the same name and card carries the same text.
 */
export const getFacialRecognitionVerifyResult = ({
  idType,
  realName,
  idCard,
  certifyId,
  verifyKey,
}: Record<'realName' | 'idCard' | 'certifyId' | 'verifyKey', string> & { idType: number }) =>
  changeUser(
    `face ${realName} ${idCard}`,
    () =>
      call(endpoints.getFacialRecognitionVerifyResult, {
        id_type: idType,
        real_name: realName,
        id_card: idCard,
        certify_id: certifyId,
        verify_key: verifyKey,
      }),
    ({ real_auth }) => real_auth === RealAuth.proved,
  );

/** A passport is looked at by people; `idPhoto` is the address of its uploaded picture. */
export const submitPassportInfo = (realName: string, idCard: string, idPhoto: string) =>
  changeOnce(
    endpoints.submitPassportInfo,
    { real_name: realName, id_card: idCard, id_photo: idPhoto },
    async () => (await call(endpoints.getUserInfo, {})).real_auth === RealAuth.inReview,
    RefreshUserInfoEvent,
  );

export const getCustomerServiceInfo = async () => (await call(endpoints.getCustomerServiceInfo, {})).customer_service;
