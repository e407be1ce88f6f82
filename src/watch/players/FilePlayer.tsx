import { type Ref, useEffect, useEffectEvent, useImperativeHandle } from 'react';
import { StyleSheet } from 'react-native';
import { report } from '@/backend/client/report';
import { useReleased } from '@/platform/pictures/useReleased';
import { createVideoPlayer, VideoView } from '@/platform/pictures/video';
import { filmHandle, followFilm } from './film';
import type { PlayerEvents, PlayerHandle } from './player';

type Props = {
  ref: Ref<PlayerHandle>;
  /** A file, or a stream that this phone can play. */
  url: string;
  /** Seconds. */
  start: number;
  events: PlayerEvents;
};

/** Plays a file or a stream, with the phone's own controls. */
export function FilePlayer({ ref, url, start, events }: Props) {
  const player = useReleased(() => createVideoPlayer({ uri: url }));
  useImperativeHandle(ref, () => filmHandle(player), [player]);
  const follow = useEffectEvent(() => followFilm(player, start, events, report));
  useEffect(() => follow(), [player]);
  return <VideoView player={player} label="The video" controls style={StyleSheet.absoluteFill} />;
}
