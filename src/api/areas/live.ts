import { call } from '../call.ts';
import { endpoints } from '../endpoints.ts';

/**
 * A match as it was set up, for invitations, posters and the big screen: with its share code, and without how it stands
 * for the user. Pages about the match ask `KtWsApi.getMatchDetail`.
 */
export const getMatchDetail = (matchId: number) => call(endpoints.getMatchDetail, { match_id: matchId });

/** 1: the user is a player of the match. */
export const getHasSignup = async (matchId: number) =>
  (await call(endpoints.getHasSignup, { match_id: matchId })).sign_up;

/** Finds a match by its password, among those of one organiser. */
export const getMatchDetailByPassword = (matchLevel: number, creatorId: number, password: string, matchId?: number) =>
  call(endpoints.getMatchDetailByPassword, {
    match_level: matchLevel,
    creator_id: creatorId,
    password,
    match_id: matchId,
  });

/** Takes a user id or a phone number. */
export const searchTeammate = (keyword: string, { matchId }: { matchId?: number } = {}) =>
  call(endpoints.searchTeammate, { keyword, match_id: matchId });

/** The user's own ticket. */
export const getMatchQRCodeText = (matchId: number) => call(endpoints.getMatchQRCodeText, { match_id: matchId });

export const getSignatureStatus = (matchId: number) =>
  call(endpoints.getSignatureStatus, { source_id: matchId, type: 1 });

export const uploadSignatureImage = (image: Blob, fileName: string, matchId: number) =>
  call(endpoints.uploadSignatureImage, {
    upload: new File([image], fileName, { type: image.type }),
    source_id: matchId,
    type: 1,
  });
