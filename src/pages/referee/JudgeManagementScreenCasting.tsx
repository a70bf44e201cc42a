/*
 * Lets a referee pick one of the board modes a match offers and send it to the server as the one
 * to show. The polled match details give the stored mode and the link at the top, while a tap on a
 * radio keeps a local choice that wins over the stored mode. Casting sends the mode in effect,
 * then loads the details again and gives up the local choice once they carry the same mode.
 */
import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { BoardMode, LevelCardType } from '../../common/enums.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { ClipboardUtil } from '../../ui/clipboard.ts';
import { CheckIcon, DetailsIcon, LiveIcon, RankingIcon, SeatIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton, KtFootButtons } from '../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtPopup } from '../../ui/feedback/KtPopup.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { useMatch } from '../shared/matches/useMatch.ts';
import styles from './JudgeManagementScreenCasting.module.css';

/**
 * A mode that can be offered needs an entry here, since its radio draws icons[value] without a
 * fallback.
 */
const icons = {
  [BoardMode.realTimeStatus]: LiveIcon,
  [BoardMode.ranking]: RankingIcon,
  [BoardMode.seatInfo]: SeatIcon,
  [BoardMode.rankingDetail]: DetailsIcon,
};

/** Where levels rise in order, the ranking has details to show, but for play over the ace. */
const offeredModes = ({ levelCardType, isOverA }: MatchDetailsProvider): BoardMode[] => [
  BoardMode.realTimeStatus,
  ...(levelCardType === LevelCardType.levelUp && !isOverA ? [BoardMode.rankingDetail] : []),
  BoardMode.ranking,
  BoardMode.seatInfo,
];

/** What the big screen of the venue shows. */
export default function JudgeManagementScreenCasting({ extra: matchId }: { extra: number }) {
  const offered = offeredModes(useMatch(matchId));
  const request = useUserRequest();
  const match = usePolled(() => HttpApi.getMatchDetail(matchId), { overlay: true, toast: true });
  // Stays undefined until a radio is tapped. Polling replaces match.data but not this, so a choice
  // not yet cast survives each new answer.
  const [chosen, choose] = useState<BoardMode>();
  const stored = match.data?.board_mode;
  // The local choice comes first, then the stored mode if it is a known one, then the live status.
  // With nothing chosen and a stored null, the result is realTimeStatus.
  const mode = chosen ?? (isMode(stored) ? stored : BoardMode.realTimeStatus);

  const cast = () => {
    // A stored mode can be a known one and still not be offered, such as rankingDetail once
    // isOverA holds. Then no radio is checked, and the referee has to pick one before anything is
    // sent.
    if (!offered.includes(mode)) {
      KtToast.showToast('请选择投屏类型');
      return;
    }
    void request(async () => {
      await HttpApi.setBoardModeByReferee(matchId, mode);
      KtToast.showToast('投屏成功');
      await match.load();
      // The choice goes only if the details read here already have the mode just cast. Otherwise
      // it stays, so the selection doesn't jump back to the older stored mode.
      if (match.data?.board_mode === mode) choose(undefined);
    });
  };
  return (
    <KtScaffold
      appBar={<KtAppBar title="投屏控制" />}
      bottomNavigationBar={
        <KtFootButtons isBar>
          <KtFootButton text="投屏" onTap={cast} />
        </KtFootButtons>
      }
    >
      <Link url={match.data?.match_screen_link_url ?? ''} />
      <div role="radiogroup" className={styles.modes}>
        {offered.map((value) => {
          const Icon = icons[value];
          const isChosen = value === mode;
          return (
            <KtGestureDetector
              key={value}
              role="radio"
              aria-checked={isChosen}
              className={styles.mode}
              onTap={() => choose(value)}
            >
              <Icon size={24} color={isChosen ? 'var(--gold)' : 'var(--text-dim)'} />
              <KtText fontSize="text" color={isChosen ? 'var(--gold)' : 'var(--text-soft)'}>
                {BoardMode.getName(value)}
              </KtText>
              {isChosen && (
                <span className={styles.check}>
                  <CheckIcon size={12} color="#000" stroke={3} />
                </span>
              )}
            </KtGestureDetector>
          );
        })}
      </div>
    </KtScaffold>
  );
}

/**
 * Widening the values to unknown lets includes take null, undefined or a number that is no mode.
 * The type guard then lets the caller use the code as a BoardMode.
 */
const isMode = (code: number | null | undefined): code is BoardMode => Object.values<unknown>(BoardMode).includes(code);

/**
 * An empty url, as before the details have come, turns the popup with the full text off.
 */
const Link = ({ url }: { url: string }) => (
  <div className={styles.link}>
    <KtText className={styles.label} fontSize="text" color="var(--text-dim)">
      投屏链接：
    </KtText>
    <div className={styles.url}>
      {KtPopup.text(
        <KtText fontSize="text" color="var(--text-soft)">
          {url}
        </KtText>,
        url,
        { disable: !url },
      )}
    </div>
    <KtGestureDetector className={styles.copy} label="复制" onTap={() => void ClipboardUtil.copyText(url)}>
      <img src="assets/images/main/scene_module/icon_copy_yellow.png" alt="" />
    </KtGestureDetector>
  </div>
);
