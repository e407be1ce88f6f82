import type { AudioPlayer } from '../sound/audio.types';
import type { PlayerOptions, PlayerStatus } from '../pictures/player.types';
import { playerListeners } from '../pictures/playerListeners';
import type { VideoPlayer, VideoSource } from '../pictures/video.types';
import { type MediaAddress, mediaAddress } from './mediaAddress';

/** A player on the browser's own audio or video element. */
export function elementPlayer(
  element: HTMLMediaElement,
  source: VideoSource,
  { reportEveryMs = 250 }: PlayerOptions = {},
): AudioPlayer & VideoPlayer {
  const { tell, listen, clear } = playerListeners();
  const stop = new AbortController();
  let status: PlayerStatus = 'loading';
  let address: MediaAddress | null = null;
  let loading: Promise<MediaAddress> | null = null;
  let wanted = false;
  let clock: ReturnType<typeof setInterval> | undefined;

  function setStatus(now: PlayerStatus, error: string | null = null) {
    if (status === now) return;
    status = now;
    tell((events) => events.onStatus?.(now, error));
  }
  const report = () => tell((events) => events.onTime?.(element.currentTime));
  const on = (event: string, handler: () => void) => element.addEventListener(event, handler, { signal: stop.signal });

  /** Loads another source; the one asked for last wins. */
  async function load({ uri, headers }: VideoSource): Promise<void> {
    const next = mediaAddress(uri, headers);
    loading = next;
    setStatus('loading');
    try {
      const ready = await next;
      if (loading !== next) return ready.release();
      address?.release();
      address = ready;
      element.src = ready.url;
      if (wanted) play();
    } catch (error) {
      if (loading === next) setStatus('failed', String(error));
    }
  }

  function play() {
    wanted = true;
    if (!address) return;
    element.play().catch((error: Error) => {
      if (error.name !== 'NotAllowedError') return void (wanted = !element.paused);
      for (const event of ['pointerup', 'keydown']) addEventListener(event, playAfterAll, { signal: stop.signal });
    });
  }

  /** A browser refuses sound on a page that nobody has touched yet, so the player begins with the first touch. */
  function playAfterAll() {
    for (const event of ['pointerup', 'keydown']) removeEventListener(event, playAfterAll);
    if (wanted) play();
  }

  function pause() {
    wanted = false;
    element.pause();
  }

  on('canplay', () => setStatus('ready'));
  // As on the phone, whose video players say that they load again. Its sound players don't.
  if (element instanceof HTMLVideoElement) on('waiting', () => setStatus('loading'));
  on('error', () => setStatus('failed', element.error?.message || 'This could not be played.'));
  on('play', () => {
    clearInterval(clock);
    clock = setInterval(report, reportEveryMs);
    tell((events) => events.onPlaying?.(true));
  });
  on('pause', () => {
    clearInterval(clock);
    wanted = false;
    tell((events) => events.onPlaying?.(false));
  });
  on('seeked', report);
  on('ended', () => tell((events) => events.onEnd?.()));
  void load(source);

  return {
    get status() {
      return status;
    },
    get playing() {
      return !element.paused;
    },
    get position() {
      return element.currentTime;
    },
    get duration() {
      return Number.isFinite(element.duration) ? element.duration : 0;
    },
    get isLive() {
      return element.duration === Infinity;
    },
    get rate() {
      return element.playbackRate;
    },
    play,
    pause,
    async seek(position) {
      element.currentTime = Math.max(0, position); // before the element has loaded, this is where it will start
      if (element.seeking && element.readyState > 0) {
        const over = new AbortController();
        // The seek has no end of its own when another source is loaded meanwhile, or none.
        await new Promise((resolve) => {
          for (const event of ['seeked', 'emptied', 'error'])
            element.addEventListener(event, resolve, { signal: over.signal });
        });
        over.abort();
      }
    },
    setRate(rate) {
      element.defaultPlaybackRate = rate; // loading another source goes back to the default
      element.playbackRate = rate;
    },
    setLooping: (looping) => void (element.loop = looping),
    setVolume: (volume) => void (element.volume = volume),
    setMuted: (muted) => void (element.muted = muted),
    setScrubbing: () => undefined, // a browser always seeks as quickly as it can
    replace(next) {
      pause();
      return load(next);
    },
    listen,
    release() {
      clear();
      stop.abort();
      clearInterval(clock);
      loading = null;
      element.pause();
      element.removeAttribute('src');
      element.load();
      address?.release();
    },
  };
}
