/*
 * Checks that screens load their data again when something has changed, with no server behind
 * them. Requests over HTTP and through KtWsManager end up in one list of names and are then
 * refused, so a screen counts as started once it has asked for something. In both tables a screen
 * is shown as a dialog, left to settle, and then an event is fired. The first table fires the
 * event that belongs to the screen's data and wants more requests than before; the second fires
 * the general one and wants the first request repeated.
 */
import type { ReactNode } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { HttpApi } from '../api/http_api.ts';
import { KtWsManager } from '../api/ws_manager.ts';
import { MatchLevel } from '../common/enums.ts';
import {
  AddRefereeEvent,
  CommunityListEvent,
  CommunityMemberEvent,
  KtEvent,
  MatchListEvent,
  MatchManageEvent,
  MatchTemplateListEvent,
  NewsEvent,
  SubCommunityListEvent,
  TeammateManagementEvent,
} from '../common/events.ts';
import { stack } from '../navigation/stack.ts';
import { ApiError } from '../net/api_error.ts';
import { httpManager } from '../net/http.ts';
import TotalCommunityListPage from '../pages/circles/TotalCommunityListPage.tsx';
import JoinVerificationPageByCommunity from '../pages/messages/JoinVerificationPageByCommunity.tsx';
import MatchInvitationMessagePage from '../pages/messages/MatchInvitationMessagePage.tsx';
import MessageCentralPage from '../pages/messages/MessageCentralPage.tsx';
import PromoteUnionAdminPage from '../pages/messages/PromoteUnionAdminPage.tsx';
import { OnlineMatch } from '../pages/online/OnlineMatch.tsx';
import OnlineVipLevelMatchPage from '../pages/online/OnlineVipLevelMatchPage.tsx';
import CommunityMatchInvitationPage from '../pages/organiser/CommunityMatchInvitationPage.tsx';
import { MatchManageFragment } from '../pages/organiser/MatchManageFragment.tsx';
import MatchTemplatePage from '../pages/organiser/MatchTemplatePage.tsx';
import { UnionMatchesManagePage } from '../pages/organiser/UnionMatchesManagePage.tsx';
import UnionMatchInvitationPage from '../pages/organiser/UnionMatchInvitationPage.tsx';
import TeammateManagementPage from '../pages/records/TeammateManagementPage.tsx';
import JudgeManagementRefereeList from '../pages/referee/JudgeManagementRefereeList.tsx';
import { CommunityMemberLayout } from '../pages/venues/CommunityMemberLayout.tsx';
import SubCommunityPage from '../pages/zones/SubCommunityPage.tsx';
import { CommunityDetailsProvider } from '../state/circles.ts';
import { read } from '../state/holder.ts';
import { openApp, settled } from '../ui/open_app.tsx';

openApp();

/** What the pages have asked for. The server refuses it all. */
const asked: string[] = [];
/**
 * The first argument is what gets noted: the path for HTTP, and whatever send is given first.
 * Being async, it hands its callers a rejected promise instead of throwing at them directly.
 */
const refuse = async (name: string) => {
  asked.push(name);
  throw new ApiError(-1, '');
};
vi.spyOn(httpManager, 'get').mockImplementation(refuse);
vi.spyOn(httpManager, 'post').mockImplementation(refuse);
vi.spyOn(KtWsManager, 'send').mockImplementation(refuse);
// Answered before it can reach the mocks above: a count that the app bar asks for would lengthen
// the list and pass for a reload of the page.
vi.spyOn(HttpApi, 'getOnlineQualificationCardCount').mockResolvedValue(0); // the app bar follows by itself
// The mocks hold on to this very array, so it is emptied in place.
beforeEach(() => {
  asked.length = 0;
});

const venue = { creatorId: 1, creatorType: MatchLevel.community };

// A row gives the event as a class and the content as a function, so both are made inside the
// test, after the app has been opened.
test.each<[what: string, news: new () => object, content: () => ReactNode]>([
  ['the online matches', MatchListEvent, () => <OnlineMatch />],
  ['those of one level', MatchListEvent, () => <OnlineVipLevelMatchPage extra={1} />],
  ['the matches of a venue', MatchManageEvent, () => <MatchManageFragment {...venue} matchType={1} />],
  ['the first matches of a zone', MatchManageEvent, () => <UnionMatchesManagePage {...venue} />],
  [
    'the members whom a match is for',
    CommunityMemberEvent,
    () => <CommunityMatchInvitationPage extra={{ communityId: 1, matchId: 2 }} />,
  ],
  [
    'the venues whose members it is for',
    SubCommunityListEvent,
    () => <UnionMatchInvitationPage extra={{ unionId: 1, matchId: 2 }} />,
  ],
  ['the templates', MatchTemplateListEvent, () => <MatchTemplatePage extra={{ creatorId: 1, matchLevel: 2 }} />],
  ['the referees', AddRefereeEvent, () => <JudgeManagementRefereeList extra={1} />],
  ['the usual partners', TeammateManagementEvent, () => <TeammateManagementPage />],
  ["the user's venues", CommunityListEvent, () => <TotalCommunityListPage />],
  ['the venues of a zone', SubCommunityListEvent, () => <SubCommunityPage extra={1} />],
])('%s are asked for anew when they have changed', async (_, News, content) => {
  stack.push({ kind: 'dialog', content: content() });
  await vi.waitFor(() => expect(asked).not.toEqual([]));
  await settled();
  // Counted only once things have settled, so that a late request of the first load isn't taken
  // for the answer to the event. With two names noted, a third has to come.
  const before = asked.length;
  KtEvent.fire(new News());
  await vi.waitFor(() => expect(asked.length).toBeGreaterThan(before), 3000); // lists also ask once a minute
});

/**
 * The cast lets one message fit whatever type each of the three pages wants.
 */
const message = { id: '5', operator_result: 1, ext: { community_id: 1, union_id: 1, match_id: 2 } } as never;

test.each<[what: string, content: () => ReactNode]>([
  ['the online matches', () => <OnlineMatch />],
  ['the first matches of a zone', () => <UnionMatchesManagePage {...venue} />],
  ['a request to join', () => <JoinVerificationPageByCommunity extra={message} />],
  ['an invitation to a match', () => <MatchInvitationMessagePage extra={message} />],
  ['an invitation to run a zone', () => <PromoteUnionAdminPage extra={message} />],
  ['what the user has been written', () => <MessageCentralPage />],
  ['the faces of a venue', () => <CommunityMemberLayout venue={read(CommunityDetailsProvider, 1)} join={() => {}} />],
])('%s: asked for anew as soon as the hall tells of news', async (_, content) => {
  stack.push({ kind: 'dialog', content: content() });
  await vi.waitFor(() => expect(asked).not.toEqual([]));
  await settled();
  // This takes out all names and keeps the first: after 'a' and 'b', first is 'a' and the list is
  // empty. The name can then only be found again if it is asked for once more.
  const [first] = asked.splice(0);
  KtEvent.fire(new NewsEvent());
  await vi.waitFor(() => expect(asked).toContain(first), 3000);
});
