/*
 * Wraps the library's video player in the app's own player interface and draws it. Callers hold
 * only the wrapper; a weak map leads from it to the native player, which the view needs. Each
 * player gathers its listeners, so that releasing it ends them before the native player goes. A
 * view whose player was released finds nothing in the map and is given null.
 */
import * as library from 'expo-video';
import type { PlayerStatus } from './player.types';
import type { CreateVideoPlayer, VideoPlayer, VideoViewProps } from './video.types';

const natives = new WeakMap<VideoPlayer, library.VideoPlayer>();
/**
 * Callers know three states, so an idle player counts as loading.
 */
const statuses = { idle: 'loading', loading: 'loading', readyToPlay: 'ready', error: 'failed' } as const;

export const createVideoPlayer: CreateVideoPlayer = (source, { reportEveryMs = 250 } = {}) => {
  const native = library.createVideoPlayer(source);
  // The library counts in seconds: 250 ms becomes 0.25.
  native.timeUpdateEventInterval = reportEveryMs / 1000;
  const releases = new Set<() => void>();

  const player: VideoPlayer = {
    get status(): PlayerStatus {
      return statuses[native.status];
    },
    get playing() {
      return native.playing;
    },
    get position() {
      return native.currentTime;
    },
    get duration() {
      // A duration of NaN comes out as 0 too.
      return native.duration || 0;
    },
    get rate() {
      return native.playbackRate;
    },
    play: () => native.play(),
    pause: () => native.pause(),
    // A negative position goes to the start. The promise resolves once the time is set, without
    // waiting for the picture.
    seek: async (position) => void (native.currentTime = Math.max(0, position)),
    setRate(rate) {
      // Keeps voices from sounding higher or lower at another speed.
      native.preservesPitch = true;
      native.playbackRate = rate;
    },
    setLooping: (on) => void (native.loop = on),
    setMuted: (on) => void (native.muted = on),
    setScrubbing: (on) => void (native.scrubbingModeOptions = { scrubbingModeEnabled: on }),
    async replace(next) {
      native.pause();
      await native.replaceAsync(next);
    },
    listen(events) {
      const subscriptions = [
        native.addListener('statusChange', ({ status, error }) =>
          events.onStatus?.(statuses[status], error?.message ?? null),
        ),
        native.addListener('playingChange', ({ isPlaying }) => events.onPlaying?.(isPlaying)),
        native.addListener('timeUpdate', ({ currentTime }) => events.onTime?.(currentTime)),
        native.addListener('playToEnd', () => events.onEnd?.()),
      ];
      const release = () => {
        for (const subscription of subscriptions) subscription.remove();
        releases.delete(release);
      };
      releases.add(release);
      return release;
    },
    release() {
      // Each one takes itself out of the set during the loop, which a Set allows.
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
  // With native controls the view is no single accessible element, so that a screen reader can
  // reach the controls inside. Android composes a surface view apart from the other views, so
  // clipping such as round corners needs a texture view.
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
