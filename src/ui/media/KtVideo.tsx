/*
 * Loads an address into one video element and draws its own controls over it. Player owns the
 * element and a VideoControls and hands both down; Controls and the progress bar read the playback
 * state from the element itself whenever they render, and the element's events make them render
 * again. useSource attaches the address, through hls.js if its path ends in .m3u8, and tells
 * whether that failed. The buttons first appear once the metadata has arrived.
 */
import { type PointerEvent, type RefObject, useEffect, useReducer, useRef, useState } from 'react';
import { OnlineEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import { screenOrientation } from '../../common/orientation.ts';
import { KtTimeUtil } from '../../common/time.ts';
import { useBackGuard, useKtEvent, useVisibility } from '../../navigation/hooks.ts';
import { platform } from '../../platform/index.ts';
import { useHolder } from '../../state/useHolder.ts';
import {
  BackIcon,
  CollapseIcon,
  ErrorIcon,
  ExpandIcon,
  PauseIcon,
  PlayIcon,
  ReplayIcon,
  SaveIcon,
  ShareIcon,
} from '../display/icons.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import { KtDots } from '../feedback/KtDots.tsx';
import { KtToast } from '../feedback/KtToast.tsx';
import styles from './KtVideo.module.css';
import { isFinished, play, speeds, VideoControls } from './video_controls.ts';

/** A video or a stream in a 16:9 frame. It plays as soon as it is loaded; without an address it goes on waiting. */
export const KtVideo = ({ url }: { url: string }) => (
  <div className={styles.frame}>{url ? <Player key={url} url={url} /> : <Waiting />}</div>
);

const Waiting = () => (
  <div className={styles.middle}>
    <KtDots size={24} />
  </div>
);

const Broken = () => (
  <div className={styles.middle}>
    <ErrorIcon size={24} color="#fff" />
  </div>
);

function Player({ url }: { url: string }) {
  const element = useRef<HTMLVideoElement>(null);
  const [isReady, setReady] = useState(false);
  // The element doesn't exist yet during the first render, so the controls get a function that
  // looks it up at each use.
  const [controls] = useState(() => new VideoControls(() => element.current as HTMLVideoElement));
  useHolder(controls);
  const isBroken = useSource(element, url);
  // A timer that fired after the unmount would ask an element that is gone whether it is paused.
  useEffect(() => () => controls.stop(), [controls]);

  // Out of sight it pauses, and goes on only if it was playing.
  const wasPlaying = useRef(false);
  useVisibility({
    onHide() {
      // Noted before the pause, which would change the answer. A missing element gives undefined,
      // and that doesn't count as playing.
      wasPlaying.current = element.current?.paused === false;
      element.current?.pause();
    },
    onShow: () => wasPlaying.current && play(element.current as HTMLVideoElement),
  });

  const show = () => {
    // Metadata comes again when the source is attached anew after a lost network; the timers of
    // start must not be set a second time.
    if (isReady) return;
    setReady(true);
    controls.start();
  };
  // A mouse shows the buttons by merely moving, while a finger has to tap. The video stays mounted
  // while it is hidden, because useSource needs the element to load anything at all.
  return (
    <div
      className={`${styles.player} ${controls.isFull ? styles.full : ''}`}
      onPointerMove={({ pointerType }) => pointerType === 'mouse' && isReady && controls.touch()}
      onClick={() => isReady && controls.tap()}
    >
      <video ref={element} playsInline onLoadedMetadata={show} hidden={!isReady} />
      {isBroken ? <Broken /> : isReady ? <Controls video={element} controls={controls} /> : <Waiting />}
      {controls.isFull && <FullScreen video={element} controls={controls} />}
    </div>
  );
}

type Parts = { video: RefObject<HTMLVideoElement | null>; controls: VideoControls };

/**
 * React doesn't notice when the element's properties change, so whatever Controls reads needs an
 * event here: progress for the buffered ranges, ratechange for the speed, waiting and playing for
 * the dots.
 */
const changes = [
  'play',
  'playing',
  'waiting',
  'pause',
  'timeupdate',
  'seeking',
  'progress',
  'ended',
  'ratechange',
  'durationchange',
];

function Controls({ video, controls }: Parts) {
  // The count is never read. A new number makes React render, and each render asks the element
  // afresh.
  const [, redraw] = useReducer((count) => count + 1, 0);
  useEffect(() => {
    // Kept for the cleanup: by then the ref may be null, and the listeners have to come off this
    // same element.
    const { current } = video;
    for (const change of changes) current?.addEventListener(change, redraw);
    return () => {
      for (const change of changes) current?.removeEventListener(change, redraw);
    };
  }, [video]);

  const { paused, currentTime, duration, playbackRate, readyState } = video.current as HTMLVideoElement;
  // Below HAVE_FUTURE_DATA there is at best the picture of this moment and nothing to go on with.
  // A paused video isn't waiting for data, so it gets no dots.
  const isStalled = !paused && readyState < HTMLMediaElement.HAVE_FUTURE_DATA;
  const { hidden, isFull, choosesSpeed } = controls;
  // A live stream has the duration Infinity. NaN, the duration while a source is attached anew,
  // counts as live too, so no bar divides by it.
  const isLive = !Number.isFinite(duration);
  const later = () => KtToast.showToast('暂未开放，敬请期待');
  // Finished is asked first, since a video that has ended is paused as well and would get the play
  // icon.
  const State = isFinished(video.current as HTMLVideoElement) ? ReplayIcon : paused ? PlayIcon : PauseIcon;
  // While hidden, the inert buttons let a tap through to the player, which brings them back. For a
  // live stream an empty span keeps the bar's place.
  return (
    <>
      {isStalled && (
        <div className={`${styles.middle} ${styles.stalled}`}>
          <KtDots size={24} />
        </div>
      )}
      <div className={`${styles.controls} ${hidden ? styles.hidden : ''}`} inert={hidden}>
        {/* What is tapped here is no tap on the picture. */}
        <div className={styles.top} onClick={(event) => event.stopPropagation()}>
          {isFull ? (
            <KtGestureDetector label="退出全屏" onTap={controls.turnFull}>
              <BackIcon size={24.44} color="#fff" />
            </KtGestureDetector>
          ) : (
            <span className={styles.marks}>
              <KtGestureDetector label="收藏" onTap={later}>
                <SaveIcon size={22} />
              </KtGestureDetector>
              <KtGestureDetector label="分享" onTap={later}>
                <ShareIcon size={19} />
              </KtGestureDetector>
            </span>
          )}
        </div>
        <div className={styles.bottom} onClick={(event) => event.stopPropagation()}>
          <button type="button" aria-label={paused ? '播放' : '暂停'} onClick={controls.playPause}>
            <State size={17} />
          </button>
          {isLive ? <span className={styles.progress} /> : <KtVideoProgressBar video={video} controls={controls} />}
          <KtText className={styles.time} fontSize={11.33} color="var(--text-soft)">
            {KtTimeUtil.formatDuration(currentTime)}
            {isLive || `/${KtTimeUtil.formatDuration(duration)}`}
          </KtText>
          <span className={styles.speed}>
            <button type="button" aria-label="倍速" onClick={() => controls.chooseSpeed()}>
              <KtText fontSize={11.33} color="var(--text-soft)">
                {playbackRate.toFixed(1)}x
              </KtText>
            </button>
            {choosesSpeed && (
              <>
                <div className={styles.away} onClick={() => controls.chooseSpeed()} />
                <div className={styles.speeds}>
                  {speeds.toReversed().map((speed) => (
                    <KtGestureDetector key={speed} onTap={() => controls.chooseSpeed(speed)}>
                      <KtText fontSize={11.33} color={speed === playbackRate ? '#fff' : 'var(--text-soft)'}>
                        {speed.toFixed(1)}x
                      </KtText>
                    </KtGestureDetector>
                  ))}
                </div>
              </>
            )}
          </span>
          <button type="button" aria-label={isFull ? '退出全屏' : '全屏'} onClick={controls.turnFull}>
            {isFull ? <CollapseIcon size={17} /> : <ExpandIcon size={17} />}
          </button>
        </div>
      </div>
    </>
  );
}

/** A tap goes to that place. The handle can be drawn, too, and the video waits meanwhile. */
function KtVideoProgressBar({ video, controls }: Parts) {
  // Null unless the handle is being drawn. Then the bar shows this time, and the video itself goes
  // there only at the release.
  const [drag, setDrag] = useState<{ time: number; wasPlaying: boolean } | null>(null);
  // A ref changes at once, so a move that comes before the next render already counts as drawing,
  // and mere hovering doesn't.
  const isHeld = useRef(false);
  const { currentTime, duration, buffered, paused } = video.current as HTMLVideoElement;

  // `offsetX` also holds where the screen lies on its side.
  const timeAt = ({ currentTarget, nativeEvent }: PointerEvent<HTMLElement>) =>
    Math.min(1, Math.max(0, nativeEvent.offsetX / currentTarget.offsetWidth)) * duration;
  const seek = (time: number) => {
    (video.current as HTMLVideoElement).currentTime = time;
  };
  const onPointerDown = (event: PointerEvent<HTMLElement>) => {
    event.currentTarget.setPointerCapture(event.pointerId);
    isHeld.current = true;
    // Otherwise the buttons could go while the finger still rests on the bar. The touch in
    // onPointerUp starts their time again.
    controls.hold();
    // Pressed at 75 of 300 pixels, a video of 120 seconds goes to 0.25 * 120 = 30.
    seek(timeAt(event));
  };
  const onPointerMove = (event: PointerEvent<HTMLElement>) => {
    if (!isHeld.current) return;
    // The player would take a mouse's move for a touch and restart the countdown that hold has
    // stopped.
    event.stopPropagation();
    // At the first move paused still tells how the video stood. Later moves find it paused by the
    // line below, so the first answer is kept.
    setDrag({ time: timeAt(event), wasPlaying: drag?.wasPlaying ?? !paused });
    video.current?.pause();
  };
  const onPointerUp = () => {
    isHeld.current = false;
    controls.touch();
    // After a mere tap there is no drag, and the seek of onPointerDown was enough.
    if (!drag) return;
    seek(drag.time);
    if (drag.wasPlaying) play(video.current as HTMLVideoElement);
    setDrag(null);
  };
  // In a video of 200 seconds, a range from 50 to 150 begins at 25% and is 50% wide.
  const part = (time: number) => `${Math.min(100, (100 * time) / duration)}%`;
  return (
    <div
      className={styles.progress}
      role="slider"
      tabIndex={0}
      aria-label="进度"
      aria-valuemax={duration}
      aria-valuenow={currentTime}
      {...{ onPointerDown, onPointerMove, onPointerUp, onPointerCancel: onPointerUp }}
    >
      {Array.from({ length: buffered.length }, (_, i) => (
        <i
          key={buffered.start(i)}
          style={{ left: part(buffered.start(i)), width: part(buffered.end(i) - buffered.start(i)) }}
        />
      ))}
      <i className={styles.played} style={{ width: part(drag?.time ?? currentTime) }} />
    </div>
  );
}

/** Plays the address, a stream through a player of its own. Answers whether that has failed. */
function useSource(element: RefObject<HTMLVideoElement | null>, url: string): boolean {
  const [isBroken, setBroken] = useState(false);
  // With -1 hls.js begins at its default, the live edge or the beginning of a recording. Each
  // setStart brings a new object, so the effect runs again even if the values are equal.
  const [start, setStart] = useState({ at: -1, plays: true });
  const isPaused = useRef(false);

  // What a lost network has broken goes on where it stood, and a live stream where it is by now.
  useKtEvent(OnlineEvent, () => {
    // Read before the effect's cleanup resets the element. If it broke before the metadata came,
    // the duration is NaN and the start becomes -1.
    const { duration, currentTime } = element.current as HTMLVideoElement;
    if (!isBroken) return;
    setBroken(false);
    setStart({ at: Number.isFinite(duration) ? currentTime : -1, plays: !isPaused.current });
  });

  useEffect(() => {
    const video = element.current as HTMLVideoElement;
    // The import may finish after the cleanup. Then no player may be attached any more, and no
    // failure told of a source that has been replaced.
    let isWanted = true;
    let end = () => {};
    video.onplay = video.onpause = () => {
      isPaused.current = video.paused && !video.error; // an error pauses it, too
    };
    const fail = () => isWanted && setBroken(true);
    video.onerror = fail;
    const load = async () => {
      // Only the path counts, so live.m3u8?id=1 is a stream too. The base lets relative addresses
      // through.
      if (new URL(url, location.href).pathname.endsWith('.m3u8')) {
        const { default: Hls } = await import('hls.js/light');
        if (!isWanted) return;
        const stream = new Hls({ startPosition: start.at });
        // hls.js goes on after errors that aren't fatal.
        stream.on(Hls.Events.ERROR, (_, { fatal }) => fatal && fail());
        stream.loadSource(url);
        stream.attachMedia(video);
        end = () => stream.destroy();
      } else {
        video.src = url;
        // Before the metadata is there, the browser keeps this as the place to begin from.
        video.currentTime = Math.max(0, start.at);
      }
      if (start.plays) play(video);
    };
    // Besides a failed import this catches an address that new URL can't parse.
    load().catch((e) => {
      logger.error('[KtVideo] e: ', e);
      fail();
    });
    return () => {
      isWanted = false;
      end();
      video.removeAttribute('src');
      // Taking src away doesn't unload anything by itself; load makes the element drop what it
      // had.
      video.load();
    };
  }, [element, url, start]);
  return isBroken;
}

/** While it is there, a wide video lies on its side, and back leads out instead of away. */
function FullScreen({ video, controls }: Parts) {
  useBackGuard(() => {
    // This sets isFull to false, so Player removes this component, and the cleanup below turns the
    // screen back.
    controls.turnFull();
    return true;
  });
  useEffect(() => {
    const { videoWidth, videoHeight } = video.current as HTMLVideoElement;
    // A video of 1080 by 1920 stays upright, and so does a square one.
    if (videoWidth > videoHeight) void screenOrientation.turn('landscape');
    void platform.screen.systemBars('none');
    return () => {
      void screenOrientation.turn('portrait');
      void platform.screen.systemBars('edgeToEdge');
    };
  }, [video]);
  return null;
}
