/*
 * Answers a signed-in user's requests about settings, nickname, avatar and proof of identity, and
 * lets controls play the outside parties that decide on such proof. A proof can take two paths. A
 * face check is opened and stored in `world.faceChecks`, gets its outcome through a control and is
 * then redeemed by the user. A passport is stored on the user as in review until a control accepts
 * or refuses it. Success on both paths ends in `prove`, while `unproved` keeps a user with a
 * proved name from starting again.
 */
import { randomUUID } from 'node:crypto';
import { RealAuth } from '../../../src/common/enums.ts';
import { ValidatePatterns } from '../../../src/common/validation.ts';
import { signedIn, type User } from '../world/accounts.ts';
import { type Answers, refuse } from '../world/area.ts';
import { gain, Source, worth } from '../world/experience.ts';
import { keepUpload } from '../world/files.ts';
import { push } from '../world/hall_lines.ts';
import { byTel, findUser } from '../world/people.ts';
import type { World } from './index.ts';
import { userInfo } from './user_info.ts';

/**
 * What is remembered between opening a face check and redeeming it. The user must come back with
 * the same name, card number and key, so all of them are kept here beside the outcome.
 */
type FaceCheck = { userId: number; name: string; idCard: string; key: string; passed: boolean };

export const seed = () => ({
  /** By certify id. */
  faceChecks: {} as Record<string, FaceCheck>,
});

export const answers = {
  // The sound setting is the one value kept per user; card style and voice chat are the same for
  // everybody.
  getUserPreferences: (world, request) => ({
    card_style: 1,
    game_sound: signedIn(world, request).gameSound,
    voice_chat: 1,
  }),
  updateUserPreferences(world, request) {
    signedIn(world, request).gameSound = request.input.game_sound;
    return null;
  },
  updateUserLanguage(world, request) {
    signedIn(world, request).language = request.input.language;
    return null;
  },

  changeNickname(world, request) {
    const user = signedIn(world, request);
    // The check yields a pair, and its message goes to the user unchanged as the reason for the
    // refusal.
    const [isValid, message] = ValidatePatterns.isValidNickName(request.input.nickname);
    if (!isValid) return refuse(-1, message);
    Object.assign(user, { mnick: request.input.nickname, is_set_nickname: 1 });
    return userInfo(world, user, request.token, request.home);
  },
  changeAvatar(world, request) {
    const { avatar } = request.input;
    const user = signedIn(world, request);
    // Built-in pictures are the numbers 1 to 20 without leading zeros: '7' and '20' match, '0',
    // '07' and '21' don't. Whatever else is sent has to start with the address under which this
    // server keeps uploads.
    const isBuiltIn = /^([1-9]|1\d|20)$/.test(avatar);
    if (!isBuiltIn && !avatar.startsWith(`${request.home}/cdn/uploads/`)) return refuse(-1, '参数有误：avatar');
    user.micon = avatar;
    return userInfo(world, user, request.token, request.home);
  },
  changeIntro(world, request) {
    signedIn(world, request).intro = request.input.intro;
    return null;
  },
  uploadImage(world, request) {
    signedIn(world, request);
    return keepUpload(world, request.home, request.input.upload);
  },

  getFacialRecognitionVerifyCertifyId(world, request) {
    const { real_name, id_card } = request.input;
    // `unproved` refuses by leaving the method, so a user whose name is proved gets no new check.
    const user = unproved(signedIn(world, request));
    if (!real_name || !id_card) return refuse(-1, '请填写姓名和证件号码');
    const certify_id = randomUUID();
    const key = randomUUID();
    // The check starts as not passed; `finishFaceCheck` has to set it before the result can be
    // redeemed.
    world.faceChecks[certify_id] = { userId: user.user_id, name: real_name, idCard: id_card, key, passed: false };
    return { real_name, id_card, certify_id, verify_key: key };
  },
  getFacialRecognitionVerifyResult(world, request) {
    const { certify_id, verify_key, real_name, id_card, id_type } = request.input;
    const user = signedIn(world, request);
    // A plain lookup would also find what objects inherit, for instance with 'constructor' as the
    // id.
    const check = Object.hasOwn(world.faceChecks, certify_id) ? world.faceChecks[certify_id] : undefined;
    // For an unknown id the first comparison is already false, so the later ones never read from
    // undefined.
    const isSame = check?.userId === user.user_id && check.name === real_name && check.idCard === id_card;
    if (!isSame || check.key !== verify_key || !check.passed) return refuse(-1, '人脸核验未通过');
    // A check can be redeemed once: asking again with the same id ends in the refusal above.
    delete world.faceChecks[certify_id];
    prove(world, user, { mname: real_name, id_card, id_type });
    return userInfo(world, user, request.token, request.home);
  },
  submitPassportInfo(world, request) {
    const { real_name, id_card, id_photo } = request.input;
    const user = unproved(signedIn(world, request));
    // A passport may be sent again while one is in review or after a refusal, and the new details
    // replace the old.
    Object.assign(user, { real_auth: RealAuth.inReview, mname: real_name, id_card, id_photo, id_type: 3 });
    return null;
  },

  getCustomerServiceInfo: () => ({
    customer_service: { id: '1', nick: 'Pemvo 客服小蛋', image: '/content/service.webp' },
  }),
} satisfies Partial<Answers>;

export const controls = {
  /** The user has proved who they are; without a name, not yet. */
  proveName(world: World, tel: string, name: string) {
    const user = byTel(world, tel);
    if (name) prove(world, user, { mname: name });
    else Object.assign(user, { real_auth: RealAuth.none, mname: name });
    push(world, user.user_id, 'ZTSM_SERVER_API@user_info_update');
  },

  /** What the face service reports when it has compared a face. */
  finishFaceCheck(world: World, certifyId: string, passed: boolean) {
    // A report about an unknown or already redeemed check is dropped.
    if (Object.hasOwn(world.faceChecks, certifyId)) world.faceChecks[certifyId].passed = passed;
  },

  /** The passports that nobody has looked at yet. */
  passports: ({ users }: World) =>
    users
      .filter(({ real_auth }) => real_auth === RealAuth.inReview)
      .map(({ user_id, mname, id_card }) => ({ user_id, mname, id_card })),

  /** Somebody looked at the user's passport; a refusal says why. */
  reviewPassport(world: World, userId: number, refusal: string | null) {
    const user = findUser(world, userId);
    // Covers a user who doesn't exist as well as one whose passport has been decided on, so a
    // second decision neither changes anything nor sends a push.
    if (user?.real_auth !== RealAuth.inReview) return;
    // Accepting clears the reason that an earlier refusal may have left.
    if (refusal === null) prove(world, user, { real_auth_memo: '' });
    else Object.assign(user, { real_auth: RealAuth.refused, real_auth_memo: refusal });
    push(world, userId, 'ZTSM_SERVER_API@checkPassportInfo');
  },
};

/** The name is the user's own, which brings experience. */
function prove(world: World, user: User, facts: Partial<User>): void {
  // Has to run before the state changes below, or the user would already count as proved and gain
  // nothing. Proving somebody twice in a row thus brings experience once.
  if (user.real_auth !== RealAuth.proved) gain(world, user, Source.realName, '实名认证', worth[Source.realName]);
  // The state comes last, so nothing in `facts` can override it.
  Object.assign(user, facts, { real_auth: RealAuth.proved });
}

/** A name that has been proved stays. */
const unproved = (user: User): User => (user.real_auth === RealAuth.proved ? refuse(-1, '您已完成实名认证') : user);
