import { flag, int, type Model, record, text } from './fields.ts';

/** A device that is logged in to the account. */
export type UserDeviceData = Model<typeof UserDeviceData>;
export const UserDeviceData = record({
  _id: text,
  device_id: text,
  browser_name: text,
  device_brand: text,
  device_model: text,
  device_type: text,
  is_simulator: flag,
  login_time: int,
  os_name: text,
  os_version: text,
  platform: text,
  userDeviceDataId: text,
});

/** A player took a seat device over; `token` is what the device goes on with. */
export type UserLoginDeviceResult = Model<typeof UserLoginDeviceResult>;
export const UserLoginDeviceResult = record({
  matchid: int,
  title: text,
  serverid: int,
  uid: int,
  token: text,
});

export type UserCheckDeviceResult = Model<typeof UserCheckDeviceResult>;
export const UserCheckDeviceResult = record({
  matchid: int,
  title: text,
  sid_real: int,
});

export type GetUserByDeviceResult = Model<typeof GetUserByDeviceResult>;
export const GetUserByDeviceResult = record({
  matchid: int,
  device_user_id: int,
});

/** A section of the app that the server switches: it is on while `status` is 2. */
export type FunctionInfoItemData = Model<typeof FunctionInfoItemData>;
export const FunctionInfoItemData = record({
  key: text,
  title: text,
  memo: text,
  status: int,
  id: text,
});

export type Native = Model<typeof Native>;
export const Native = record({
  _id: text,
  package_type: int,
  app_id: text,
  app_name: text,
  update_title: text,
  update_content: text,
  platform: int,
  version: text,
  native_app_min_version: text, // the lowest installed version to which the update is offered
  download_link: text,
  silent_update_switch: int,
  force_update_switch: int, // 2 is on
  online_release_switch: int,
  create_time: int,
});

export type GetAppLatestVersionInfoData = Model<typeof GetAppLatestVersionInfoData>;
export const GetAppLatestVersionInfoData = record({ native: Native });

/** `image` is the QR code to scan with WeChat. */
export type CustomerServiceInfoData = Model<typeof CustomerServiceInfoData>;
export const CustomerServiceInfoData = record({
  nick: text,
  image: text,
  id: text,
});

/** 0 means that the athlete declaration of the match is still to be signed. */
export type GetSignatureStatusData = Model<typeof GetSignatureStatusData>;
export const GetSignatureStatusData = record({ signature_status: int });

/** `file` is the address of the stored file. */
export type UploadImageData = Model<typeof UploadImageData>;
export const UploadImageData = record({
  file: text,
  key: text,
});

export type GetFacialRecognitionVerifyCertifyIdData = Model<typeof GetFacialRecognitionVerifyCertifyIdData>;
export const GetFacialRecognitionVerifyCertifyIdData = record({
  real_name: text,
  id_card: text,
  certify_id: text,
  verify_key: text,
});
