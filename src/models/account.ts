import { flag, int, list, type Model, record, text, time } from './fields.ts';

export type GameProp = Model<typeof GameProp>;
export const GameProp = record({
  _id: int,
  title: text,
  creator_id: int,
  creator_type: int,
  start_time: int,
  expire_time: int,
  type: int,
  use_channel: int,
  match_id: int,
  match_title: text,
  image: text,
  stocks: int,
  gamePropId: int,
  auth_type: int,
  public_switch: int,
});

/** Where the platform's other services are: sent with each login, and to a device that nobody has logged in on. */
const serverConfig = {
  official_website_url: text,
  cdn_base_url: text,
  agora_appid: text,
  jpush_app_key: text,
  game_download: text,
  game_ws_protocol: text,
  game_ws_ip: text,
  game_ws_port: text,
  game_ws_route: text,
  engine_ws_protocol: text,
  engine_ws_ip: text,
  engine_ws_port: text,
  engine_ws_route: text,
};

export type GameEnvConfig = Model<typeof GameEnvConfig>;
export const GameEnvConfig = record(serverConfig);

/** The own account, as every login and profile operation answers it. */
export type UserInfo = Model<typeof UserInfo>;
export const UserInfo = record({
  _id: int,
  tel: text,
  area_code: text,
  account: text,
  account_role: int,
  agent_level: int,
  ban_expire_time: int,
  cheating_suspicion_count: int,
  diamond_count: int,
  id_card: text,
  id_photo: text,
  id_type: int,
  invalid_report_count: int,
  language: int,
  login_app_version: text,
  login_ip: text,
  login_time: time,
  login_type: int,
  malicious_report_count: int,
  mbirthday: text,
  mcountry: int,
  mgender: int,
  micon: text,
  mname: text, // from the real-name verification
  mnick: text,
  mprovince: int,
  parent_agent_id: int,
  real_auth: int, // 2 under review, 3 refused, 4 verified; anything else is not verified
  real_auth_memo: text,
  rebate_ratio_status: int,
  recharge_limit: int,
  reg_time: time,
  status: int,
  vip_downgrade_time: int,
  vip_expire_time: int,
  vip_level: int,
  vip_reason: text,
  vip_title: text,
  vip_upgrade_time: int,
  visitor_id: text,
  honor: text,
  intro: text,
  vip_exp: int,
  user_token: text,
  user_id: int,
  is_set_security_code: int,
  is_set_password: int,
  is_set_nickname: int,
  vip_upgrade_exp: int,
  vip_upgrade_exp_limit: int,
  province: text,
  city: text,
  ...serverConfig,
  game_props: list(GameProp),
});

/** The player whom a seat device is bound to: the same account in another order, read on as a `UserInfo`. */
export type PreLoginUserInfo = Model<typeof PreLoginUserInfo>;
export const PreLoginUserInfo = record({
  _id: int,
  visitor_id: text,
  account: text,
  account_role: int,
  actives: int,
  agent_level: int,
  area_code: text,
  ban_expire_time: int,
  cheating_suspicion_count: int,
  diamond_count: int,
  honor: text,
  id_card: text,
  id_photo: text,
  id_type: int,
  intro: text,
  invalid_report_count: int,
  language: int,
  login_app_version: text,
  login_ip: text,
  login_time: time,
  login_type: int,
  malicious_report_count: int,
  mbirthday: text,
  mcountry: int,
  mgender: int,
  micon: text,
  mname: text,
  mnick: text,
  mprovince: int,
  parent_agent_id: int,
  points: int,
  real_auth: int,
  real_auth_memo: text,
  rebate_ratio_status: int,
  recharge_limit: int,
  reg_time: time,
  status: int,
  tel: text,
  vip_downgrade_time: int,
  vip_exp: int,
  vip_expire_time: int,
  vip_level: int,
  vip_reason: text,
  vip_title: text,
  vip_upgrade_time: int,
  user_token: text,
  user_id: int,
  is_set_security_code: int,
  is_set_password: int,
  vip_upgrade_exp: int,
  vip_upgrade_exp_limit: int,
  province: text,
  city: text,
  ...serverConfig,
  game_props: list(GameProp),
});

/** The match and seat that a device at a playing table belongs to. */
export type MatchDeviceInfo = Model<typeof MatchDeviceInfo>;
export const MatchDeviceInfo = record({
  match_id: int,
  seat_id: int,
  device_no: int,
  device_id: text,
});

/** What the server knows of this device before anybody logs in. */
export type PreLoginData = Model<typeof PreLoginData>;
export const PreLoginData = record({
  game_env_config: GameEnvConfig,
  user_info: PreLoginUserInfo,
  match_device_bind_status: flag,
  match_device_info: MatchDeviceInfo,
});

export type UserPreferencesData = Model<typeof UserPreferencesData>;
export const UserPreferencesData = record({
  card_style: int,
  game_sound: int, // 2 is on, also for `voice_chat`
  voice_chat: int,
});
