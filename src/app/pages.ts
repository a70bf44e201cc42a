/*
 * Gives the loader of every route: a function that returns a promise for a module whose default
 * export is the page. The table is built in two layers. First each key of `routes` gets the
 * `later` loader, then the entries below replace it path by path, so the spread has to stay on
 * top: further down it would put `LaterPage` over the real pages. The launch page is imported
 * statically, and its loader only wraps it in the same promise shape as the rest.
 */
import type { Pages } from '../navigation/page_loader.ts';
import { routes } from '../navigation/routes.ts';
import { LaunchPage } from './LaunchPage.tsx';

/**
 * Stands in for a route without an entry of its own. Such a path still opens, with `LaterPage`,
 * and because of the cast on the spread the compiler doesn't report it. To give a route its page,
 * add a line with its path to the table. Each `import()` there names its module in a literal
 * string, which is what lets a bundler split the page off into a piece of its own.
 */
const later = () => import('./LaterPage.tsx');

/** The code of each page, loaded when the page is first opened. Only the launch page comes with the app's start. */
export const pages: Pages = {
  ...(Object.fromEntries(Object.keys(routes).map((path) => [path, later])) as unknown as Pages),
  '/': async () => ({ default: LaunchPage }),
  '/main': () => import('../pages/home/MainPage.tsx'),
  '/game-view-gd': () => import('../table/GameViewGd.tsx'),
  '/login': () => import('../pages/account/LoginPage.tsx'),
  '/register-page': () => import('../pages/account/RegisterPage.tsx'),
  '/forget-passwd': () => import('../pages/account/ForgetPasswd.tsx'),
  '/input-vcode': () => import('../pages/account/InputVcode.tsx'),
  '/set-new-passwd': () => import('../pages/account/SetNewPasswd.tsx'),
  '/picture-cropper': () => import('../pages/account/PictureCropper.tsx'),
  '/country-code-page': () => import('../pages/account/CountryCodePage.tsx'),
  '/information-list-page': () => import('../pages/home/InformationListPage.tsx'),
  '/information-tag-list-page': () => import('../pages/home/InformationTagListPage.tsx'),
  '/video-teach-page': () => import('../pages/home/VideoTeachPage.tsx'),
  '/highlight_reviews_page': () => import('../pages/home/HighlightReviewsPage.tsx'),
  '/video-detail-page': () => import('../pages/home/VideoDetailPage.tsx'),
  '/live-stream-list-page': () => import('../pages/home/LiveStreamListPage.tsx'),
  '/live-tournament-details-page': () => import('../pages/live/LiveTournamentDetailsPage.tsx'),
  '/live-tournament-round-page': () => import('../pages/live/LiveTournamentRoundPage.tsx'),
  '/match-wonderful-freeze-list-page': () => import('../pages/showcase/MatchWonderfulFreezeListPage.tsx'),
  '/online-vip-level-match-page': () => import('../pages/online/OnlineVipLevelMatchPage.tsx'),
  '/card-bag-page': () => import('../pages/online/CardBagPage.tsx'),
  '/web-page': () => import('../pages/account/WebPage.tsx'),
  '/qrcode-scanner-page': () => import('../pages/account/QrcodeScannerPage.tsx'),
  '/live-tournament-page': () => import('../pages/live/LiveTournamentPage.tsx'),
  '/live-tournament-sign-up-page': () => import('../pages/live/LiveTournamentSignUpPage.tsx'),
  '/live-tournament-sign-in-page': () => import('../pages/live/LiveTournamentSignInPage.tsx'),
  '/sign-declaration-page': () => import('../pages/live/SignDeclarationPage.tsx'),
  '/sign-up-success-page': () => import('../pages/live/SignUpSuccessPage.tsx'),
  '/all-rank-list-page': () => import('../pages/rankings/AllRankListPage.tsx'),
  '/person-rank-detail-page': () => import('../pages/rankings/PersonRankDetailPage.tsx'),
  '/honor-wall-page': () => import('../pages/rankings/HonorWallPage.tsx'),
  '/match_rank_page': () => import('../pages/rankings/MatchRankPage.tsx'),
  '/rank_explain_page': () => import('../pages/rankings/RankExplainPage.tsx'),
  '/community-detail-page': () => import('../pages/circles/CommunityDetailPage.tsx'),
  '/no-network-page': () => import('../pages/account/NoNetwork.tsx'),
};
