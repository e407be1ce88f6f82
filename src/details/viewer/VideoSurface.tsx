import { useEffect, useEffectEvent, useRef } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { report } from '@/backend/client/report';
import { useAwake } from '@/design/motion/useAwake';
import { useReleased } from '@/platform/pictures/useReleased';
import { createVideoPlayer, VideoView } from '@/platform/pictures/video';
import type { VideoPlayer } from '@/platform/pictures/video.types';

type Props = {
  /** Its signed address. A renewed one takes the place of the old without losing the place in the video. */
  uri: string;
  headers?: Record<string, string>;
  muted: boolean;
  /** What a screen reader calls it. */
  label: string;
  onError: () => void;
  /** Hears of the player when it is there, and when it goes. */
  onPlayer: (player: VideoPlayer, present: boolean) => void;
  style: StyleProp<ViewStyle>;
};

/** One video with a player of its own, which plays at once, and rests while nobody can see it. */
export function VideoSurface({ uri, headers, muted, label, onError, onPlayer, style }: Props) {
  const player = useReleased(() => createVideoPlayer({ uri, headers, isKept: true }));
  const awake = useAwake();
  const isWanted = useRef(true);
  const fail = useEffectEvent(onError);
  const tell = useEffectEvent(onPlayer);
  const replace = useEffectEvent(() => player.replace({ uri, headers, isKept: true }));
  const goOn = useEffectEvent(() => {
    isWanted.current = true;
    if (awake) player.play();
  });

  useEffect(() => player.setMuted(muted), [player, muted]);

  useEffect(() => {
    if (!awake) return;
    if (isWanted.current) player.play();
    return () => {
      isWanted.current = player.playing || player.status === 'loading';
      player.pause();
    };
  }, [player, awake]);

  useEffect(() => {
    tell(player, true);
    return () => tell(player, false);
  }, [player]);

  useEffect(() => player.listen({ onStatus: (status) => status === 'failed' && fail() }), [player]);

  const loaded = useRef(uri);
  useEffect(() => {
    if (loaded.current === uri) return;
    loaded.current = uri;
    let isCurrent = true;
    async function swap() {
      const { position, playing } = player;
      try {
        await replace();
        if (isCurrent) await player.seek(position);
        if (isCurrent && playing) goOn();
      } catch (error) {
        if (!isCurrent) return;
        report(error, 'video.replace');
        fail();
      }
    }
    void swap();
    return () => void (isCurrent = false);
  }, [player, uri]);

  return <VideoView player={player} label={label} style={style} />;
}
