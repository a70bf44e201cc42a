import { int, list, type Model, record, text, time } from './fields.ts';
import { MatchDetail } from './match.ts';

const member = {
  uid: int,
  name: text,
  icon: text,
  sid_real: int,
};

export type SignUpTeamMember = Model<typeof SignUpTeamMember>;
export const SignUpTeamMember = record({ ...member, tel: text });

export type TicketTeamMember = Model<typeof TicketTeamMember>;
export const TicketTeamMember = record(member);

const signUp = <M>(members: M) => ({
  matchid: int,
  team_members: members,
  register_time: int,
  status: int, // 2 signed up, 3 signed in, 8 withdrawn, 9 eliminated
  team_id: int,
  team_leader: int,
  team_name: text,
  id: text,
});

/** A team that has signed up, as the referees see it. */
export type LiveSignUpData = Model<typeof LiveSignUpData>;
export const LiveSignUpData = record({
  ...signUp(list(SignUpTeamMember)),
  state: int, // 2 eliminated, 4 gave up
});

/** The same on a ticket that has just been checked. */
export type SignupRecord = Model<typeof SignupRecord>;
export const SignupRecord = record(signUp(list(TicketTeamMember)));

export type StaffCheckMatchTicketData = Model<typeof StaffCheckMatchTicketData>;
export const StaffCheckMatchTicketData = record({
  match_detail: MatchDetail,
  signup_record: SignupRecord,
});

export type RefereeInfoData = Model<typeof RefereeInfoData>;
export const RefereeInfoData = record({
  _id: text,
  match_id: int,
  user_id: int,
  mname: text,
  image: text,
  memo: text,
  area_code: text,
  tel: text,
  create_time: time,
  icon: int, // only here a number
  refereeInfoDataId: text,
});

/** Whom a referee has found by a number. */
export type SearchTeammateByRefereeData = Model<typeof SearchTeammateByRefereeData>;
export const SearchTeammateByRefereeData = record({
  uid: int,
  name: text,
  teamid: int,
  micon: text,
  tel: text,
});

/** A player's ticket. Only the server knows what its text means. */
export type MatchQrCodeTextData = Model<typeof MatchQrCodeTextData>;
export const MatchQrCodeTextData = record({
  match_id: int,
  title: text,
  start_time: int,
  address: text,
  ticket_qrcode_text: text,
});

/** A seat device that has been given to a match. */
export type ScanQrCodeBindMatchDeviceData = Model<typeof ScanQrCodeBindMatchDeviceData>;
export const ScanQrCodeBindMatchDeviceData = record({
  creator_type: int,
  creator_id: int,
  device_user_id: int,
  device_id: text,
  device_name: text,
  memo: text,
  id: int, // the number on the device
});
