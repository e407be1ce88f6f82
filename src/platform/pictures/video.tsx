/*
 * Wraps an `expo-video` player in the app's own `VideoPlayer`, which reads its state straight from
 * the native object and translates status names and events. `natives` links each wrapper to its
 * native player, so that `VideoView` can show it without the wrapper exposing it. Release cuts
 * that link.
 */
import * as library from 'expo-video';
import type { PlayerStatus } from './player.types';
import type { CreateVideoPlayer, ForgetVideos, VideoPlayer, VideoSource, VideoViewProps } from './video.types';

const natives = new WeakMap<VideoPlayer, library.VideoPlayer>();
const statuses = { loading: 'loading', readyToPlay: 'ready', error: 'failed' } as const;

const sourceOf = ({ uri, headers, isKept = false }: VideoSource) => ({ uri, headers, useCaching: isKept });

export const forgetVideos: ForgetVideos = () => library.clearVideoCacheAsync();

export const createVideoPlayer: CreateVideoPlayer = (source, { reportEveryMs = 250 } = {}) => {
  const native = library.createVideoPlayer(sourceOf(source));
  native.timeUpdateEventInterval = reportEveryMs / 1000;
  const releases = new Set<() => void>();
  let looping = false;
  // `|| 0` also catches NaN, which `Math.max` would hand on.
  const duration = () => Math.max(0, native.duration || 0); // far below 0 while it is unknown

  const player: VideoPlayer = {
    get status(): PlayerStatus {
      // `statuses` has no entry for idle, so it is settled by the duration: 12 gives ready, an
      // unknown one counts as 0 and gives loading.
      if (native.status !== 'idle') return statuses[native.status];
      return duration() > 0 ? 'ready' : 'loading'; // idle is also what the phone calls a player at its end
    },
    get playing() {
      return native.playing;
    },
    get position() {
      return native.currentTime;
    },
    get duration() {
      return duration();
    },
    get isLive() {
      return native.isLive;
    },
    get rate() {
      return native.playbackRate;
    },
    play: () => native.play(),
    pause: () => native.pause(),
    // Only the lower end is limited: -3 becomes 0. The promise resolves once the position is set
    // and doesn't wait for the picture.
    seek: async (position) => void (native.currentTime = Math.max(0, position)),
    setRate(rate) {
      native.preservesPitch = true;
      native.playbackRate = rate;
    },
    // `looping` repeats the native flag for the `playToEnd` listener, which must stay quiet while
    // it is on.
    setLooping: (on) => void (native.loop = looping = on),
    setMuted: (on) => void (native.muted = on),
    setScrubbing: (on) => void (native.scrubbingModeOptions = { scrubbingModeEnabled: on }),
    async replace(next) {
      native.pause();
      await native.replaceAsync(sourceOf(next));
    },
    listen(events) {
      const subscriptions = [
        native.addListener('statusChange', ({ status, error }) => {
          if (status !== 'idle') events.onStatus?.(statuses[status], error?.message ?? null);
        }),
        native.addListener('playingChange', ({ isPlaying }) => events.onPlaying?.(isPlaying)),
        native.addListener('timeUpdate', ({ currentTime }) => events.onTime?.(currentTime)),
        native.addListener('playToEnd', () => looping || events.onEnd?.()), // the phone tells it of every round
      ];
      // Takes itself out of `releases` too, so a listener that left early isn't kept until the
      // player goes.
      const release = () => {
        for (const subscription of subscriptions) subscription.remove();
        releases.delete(release);
      };
      releases.add(release);
      return release;
    },
    release() {
      // The listeners go before the native player does, so its release can't call back into the
      // app. Each call deletes itself from the set, which a running loop over a Set allows.
      for (const release of releases) release();
      natives.delete(player);
      native.release();
    },
  };
  natives.set(player, native);
  return player;
};

export function VideoView({
  player,
  label,
  fit = 'contain',
  controls = false,
  clipped = false,
  style,
}: VideoViewProps) {
  // After a release `natives` has no entry for the player, and the view gets null.
  return (
    <library.VideoView
      player={natives.get(player) ?? null}
      accessible={!controls}
      accessibilityLabel={label}
      contentFit={fit}
      nativeControls={controls}
      fullscreenOptions={{ enable: controls }}
      surfaceType={clipped ? 'textureView' : 'surfaceView'}
      style={style}
    />
  );
}
