/*
 * Shows match formats as tiles under section titles and leads from a tapped tile to the first page
 * of the form. Two tables at module level hold the formats; sections turns them into tiles, with
 * the match type passed beside the table. A tap goes through create, which checks the real-name
 * authentication, and then openForm, which has the organiser's details fetched where they are
 * lacking before it navigates.
 */
import { HttpApi } from '../../api/http_api.ts';
import { GameType, MatchLevel, MatchType, RealAuth } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Extra } from '../../navigation/routes.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../../state/circles.ts';
import { read } from '../../state/holder.ts';
import { RealNameAuthenticationDialog } from '../../ui/dialogs/RealNameAuthenticationDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import styles from './MatchCreatePage.module.css';

/** Without a game type it isn't open yet. */
type Format = { name: string; picture: string; gameType?: number };

/**
 * A title is the React key of its section and a name that of its tile, so titles must differ
 * within a table and names within a section. 单人积分赛 can stand in both tables with the same game
 * type because the tables are rendered apart, each with its own match type.
 */
const offline: [title: string, formats: Format[]][] = [
  [
    '线下单人赛',
    [
      { name: '四人竞技', picture: 'spin_egg', gameType: GameType.fourPersonIndividual },
      { name: '单人积分赛', picture: 'scene_single', gameType: GameType.singlePlayerPoints },
    ],
  ],
  [
    '线下双人赛',
    [
      { name: '复式双人瑞士移位赛', picture: 'scene_double', gameType: GameType.doubleMatchPoints },
      { name: '非复式双人组队赛', picture: 'four_person_non_duplex', gameType: GameType.doubleTeams },
      { name: '双人多阶段组合赛', picture: 'multi_type' },
    ],
  ],
  ['线下团体赛', [{ name: '复式四人团体瑞士移位赛', picture: 'scene_team', gameType: GameType.fourPersonSwiss }]],
];
const online: typeof offline = [
  ['线上单人赛', [{ name: '单人积分赛', picture: 'online_single', gameType: GameType.singlePlayerPoints }]],
];

/** The formats that a venue or a zone can choose from for a new match. */
export default function MatchCreatePage({ extra }: { extra: Extra<'/match-create-page'> }) {
  const { creatorId, matchLevel, isTest } = extra;
  const view = useView();
  const request = useUserRequest();

  /**
   * The form begins with the organiser's name and address. After a start of the app no page has asked for them yet.
   * In a test there is none.
   */
  const openForm = async (gameType: number, matchType: number) => {
    const isZone = matchLevel === MatchLevel.union;
    const { title } = isZone ? read(UnionDetailsProvider, creatorId) : read(CommunityDetailsProvider, creatorId);
    // The request is awaited before the form opens, so if it fails, openForm rejects and no
    // navigation follows.
    if (!title && !isTest) await (isZone ? HttpApi.getUnionDetail(creatorId) : HttpApi.getCommunityDetail(creatorId));
    await KtRouter.goCreateMatchFirstPage(view, creatorId, gameType, matchLevel, matchType);
  };
  const create = (gameType: number, matchType: number) => {
    // Anybody whose state is not proved gets the dialog, and nothing is requested or opened.
    if (read(UserInfoProvider).realAuth !== RealAuth.proved) RealNameAuthenticationDialog.show('创建赛事');
    else void request(() => openForm(gameType, matchType));
  };
  // The game type is taken out before the rest is spread into Tile. A format without one, such as
  // 双人多阶段组合赛, gets no onTap, and that is what locks it.
  const sections = (formats: typeof offline, matchType: number) =>
    formats.map(([title, tiles]) => (
      <section key={title} className={styles.section}>
        <KtTitle title={title} titleColor="var(--text)" titleSize={14} titleWeight={700} />
        {tiles.map(({ gameType, ...format }) => (
          <Tile key={format.name} {...format} onTap={gameType ? () => create(gameType, matchType) : undefined} />
        ))}
      </section>
    ));
  // A community sees the offline sections alone; the other levels get the online ones below them.
  return (
    <KtScaffold appBar={<KtAppBar title="赛事创建" titleSize={15.33} />}>
      <div className={styles.page}>
        {sections(offline, MatchType.offline)}
        {matchLevel !== MatchLevel.community && sections(online, MatchType.online)}
      </div>
    </KtScaffold>
  );
}

const pictures = 'assets/images/main/scene_module/';

/**
 * Whether onTap is given decides the whole look: without it the tile takes the locked style, grey
 * text and a lock picture on top.
 */
function Tile({ name, picture, onTap }: { name: string; picture: string; onTap?: () => void }) {
  return (
    <KtGestureDetector className={onTap ? styles.tile : styles.locked} onTap={onTap}>
      <KtText color={onTap ? 'var(--gold)' : '#404040'} fontSize={16} fontWeight={700} maxLines={2}>
        {name}
      </KtText>
      <img src={`${pictures}icon_match_${picture}.png`} alt="" width={60} />
      {!onTap && <img className={styles.lock} src={`${pictures}icon_match_lock.png`} alt="" />}
    </KtGestureDetector>
  );
}
