/*
 * Makes one player for the source, runs it while nothing covers it, and passes its events on as
 * plain callbacks. Play and pause follow the paused prop alone, so the parent decides when the
 * film rests.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet } from 'react-native';
import { useReleased } from '@/platform/pictures/useReleased';
import { createVideoPlayer, VideoView } from '@/platform/pictures/video';
import type { VideoSource } from '@/platform/pictures/video.types';
import { forgetOnceClosed, notePlayedMoment } from '@/rooms/files/playedVideos';

type Props = {
  momentId: string;
  source: VideoSource;
  /** It rests while something covers it. */
  paused: boolean;
  label: string;
  onEnd: () => void;
  onFail: () => void;
  /** A fraction of its length. */
  onProgress: (progress: number) => void;
};

/** Plays a moment's video once. */
export function MomentVideo({ momentId, source, paused, label, ...heard }: Props) {
  const player = useReleased(() => createVideoPlayer(source));
  // As effect events, the handlers can change with each render of the parent without a new
  // subscription, and the listener below still calls the latest ones.
  const end = useEffectEvent(heard.onEnd);
  const fail = useEffectEvent(heard.onFail);
  const progress = useEffectEvent(heard.onProgress);
  useEffect(() => {
    // Only a kept source is noted as played. The returned function is the effect's cleanup, so it
    // runs on unmount and before another moment is noted.
    if (!source.isKept) return;
    void notePlayedMoment(momentId);
    return forgetOnceClosed;
  }, [momentId, source.isKept]);
  useEffect(() => {
    if (paused) player.pause();
    else player.play();
  }, [player, paused]);
  useEffect(
    () =>
      player.listen({
        onEnd: () => end(),
        onStatus: (status) => status === 'failed' && fail(),
        // The length can be 0 while it is not yet known, and dividing by it would give no usable
        // fraction. A position slightly past the end is cut to 1.
        onTime: (position) => player.duration > 0 && progress(Math.min(1, position / player.duration)),
      }),
    [player],
  );
  return <VideoView player={player} label={label} style={StyleSheet.absoluteFill} />;
}
