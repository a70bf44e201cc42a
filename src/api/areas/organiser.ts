import { MatchType } from '../../common/enums.ts';
import {
  CommunityDetailEvent,
  CommunityMemberEvent,
  MatchListEvent,
  MatchManageEvent,
  MatchTemplateListEvent,
  UnionDetailEvent,
} from '../../common/events.ts';
import type { MatchForm } from '../../models/match_form.ts';
import { call, change, changeOnce } from '../call.ts';
import { endpoints } from '../endpoints.ts';

type Existing<Form> = Form & { match_id: number };

/** All that shows matches, or how many a venue or zone has. */
const lists = [MatchManageEvent, MatchListEvent, CommunityDetailEvent, UnionDetailEvent];

/** Answers the match as it stands in the lists. */
export const createMatch = (match: MatchForm) => change(endpoints.createMatch, match, ...lists);
/** Replaces the whole match. */
export const editMatch = (match: Existing<MatchForm>) => change(endpoints.editMatch, match, ...lists);
export const deleteMatch = (creatorId: number, matchId: number, matchLevel: number) =>
  changeOnce(
    endpoints.deleteMatch,
    { match_id: matchId, match_level: matchLevel, creator_id: creatorId },
    async () => {
      const ofType = (matchType: number) => getMatchManagementList(creatorId, matchLevel, matchType, 1, 9999);
      const listed = await Promise.all([MatchType.online, MatchType.offline].map(ofType));
      return listed.flat().every(({ id }) => id !== matchId);
    },
    ...lists,
  );

export const createMatchTemplate = (match: MatchForm) =>
  change(endpoints.createMatchTemplate, match, MatchTemplateListEvent);
export const editMatchTemplate = (match: Existing<MatchForm>) =>
  change(endpoints.editMatchTemplate, match, MatchTemplateListEvent);
export const deleteMatchTemplate = (creatorId: number, templateId: number, matchLevel: number) =>
  changeOnce(
    endpoints.deleteMatchTemplate,
    { match_id: templateId },
    async () => (await getMatchTemplateList(creatorId, matchLevel)).every(({ id }) => id !== templateId),
    MatchTemplateListEvent,
  );

/** What a venue or zone has to manage. */
export const getMatchManagementList = async (
  creatorId: number,
  matchLevel: number,
  matchType: number,
  page: number,
  pageSize: number,
) =>
  (
    await call(endpoints.getMatchManagementList, {
      match_type: matchType,
      match_level: matchLevel,
      creator_id: creatorId,
      page,
      pageSize,
    })
  ).list;

export const getMatchTemplateList = async (creatorId: number, matchLevel: number) =>
  (await call(endpoints.getMatchTemplateList, { creator_id: creatorId, match_level: matchLevel })).list;

/** Each of them gets a message that leads to the match. */
export const inviteUser = (matchId: number, ...userIds: number[]) =>
  change(endpoints.inviteUser, { match_id: matchId, target_ids: userIds.join(',') }, CommunityMemberEvent);

/** The cards that a match of this organiser may ask for. */
export const getPropList = (matchType: number, creatorType: number, creatorId: number) =>
  call(endpoints.getPropList, { match_type: matchType, creator_type: creatorType, creator_id: creatorId });

/** The cards that a venue or zone holds. */
export const getMatchWalletInfo = (walletType: number, targetId: number) =>
  call(endpoints.getMatchWalletInfo, { target_id: targetId, wallet_type: walletType });
