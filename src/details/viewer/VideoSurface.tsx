import { useEffect, useEffectEvent, useRef } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { report } from '@/backend/client/report';
import { useAwake } from '@/design/motion/useAwake';
import { useReleased } from '@/platform/useReleased';
import { createVideoPlayer, VideoView } from '@/platform/video';
import type { VideoPlayer, VideoViewProps } from '@/platform/video.types';

type Props = {
  /** Its signed address. A renewed one takes the place of the old without losing the place in the video. */
  uri: string;
  muted?: boolean;
  autoPlay?: boolean;
  /** The phone's own controls. */
  nativeControls?: boolean;
  contentFit?: VideoViewProps['fit'];
  accessibilityLabel?: string;
  onError: () => void;
  /** Hears of the player when it is there, and when it goes. */
  onPlayer: (player: VideoPlayer, present: boolean) => void;
  style?: StyleProp<ViewStyle>;
};

/** One video with a player of its own, which rests while nobody can see it. */
export function VideoSurface({
  uri,
  muted = false,
  autoPlay = true,
  nativeControls = true,
  contentFit = 'contain',
  accessibilityLabel = 'Video',
  onError,
  onPlayer,
  style,
}: Props) {
  const player = useReleased(() => createVideoPlayer({ uri }));
  const awake = useAwake();
  const fail = useEffectEvent(onError);
  const tell = useEffectEvent(onPlayer);
  const goOn = useEffectEvent(() => {
    if (awake) player.play();
    else goesOn.current = true;
  });

  const goesOn = useRef(autoPlay);
  useEffect(() => {
    if (!awake) return;
    if (goesOn.current) player.play();
    return () => {
      goesOn.current = player.playing || player.status === 'loading';
      player.pause();
    };
  }, [player, awake]);

  useEffect(() => player.setMuted(muted), [player, muted]);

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
    swapSource(player, uri, () => isCurrent).catch((error: unknown) => {
      if (!isCurrent) return;
      report(error, 'video.replace');
      fail();
    });
    return () => void (isCurrent = false);
  }, [player, uri]);

  return (
    <VideoView player={player} controls={nativeControls} fit={contentFit} label={accessibilityLabel} style={style} />
  );
}

async function swapSource(player: VideoPlayer, uri: string, isCurrent: () => boolean) {
  const { position, playing } = player;
  await player.replace({ uri });
  if (!isCurrent()) return;
  await player.seek(position);
  if (playing) player.play();
}
