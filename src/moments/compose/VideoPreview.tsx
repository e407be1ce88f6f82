import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAwake } from '@/design/motion/useAwake';
import { useReleased } from '@/platform/pictures/useReleased';
import { createVideoPlayer, VideoView } from '@/platform/pictures/video';
import type { Store } from '@/store';
import { croppedView, type CropFractions, type LayoutRect } from '../edit/cropMath';
import type { TrimRange } from '../edit/trimRules';

/** How far before the chosen part the player may stand without being sent back, in seconds. */
const SLACK = 0.25;

type Size = { width: number; height: number };

type Props = {
  uri: string;
  /** The part that plays, round and round; all of it without one. */
  range?: TrimRange | null;
  /** The time whose picture a finger looks for, in ms; null while none does. */
  scrub?: Store<number | null>;
  paused?: boolean;
  /** Shows only this part of the picture, in a frame of this size. */
  crop?: { part: CropFractions; size: Size; frame: Size } | null;
  onLength?: (ms: number) => void;
};

/** The chosen video as it will be shared. */
export function VideoPreview({ uri, range = null, scrub, paused = false, crop, onLength }: Props) {
  const player = useReleased(() => createVideoPlayer({ uri }, { reportEveryMs: 100 }));
  const isResting = !useAwake() || paused;
  const start = range ? range.startMs / 1_000 : 0;
  const end = range ? range.endMs / 1_000 : Infinity;
  const seek = (seconds: number) => void player.seek(seconds).catch(() => {});
  const heldAt = () => scrub?.get() ?? null;
  const stay = useEffectEvent((position: number) => {
    if (range && heldAt() === null && (position >= end || position < start - SLACK)) seek(start);
  });
  const learn = useEffectEvent(() => player.duration > 0 && onLength?.(Math.round(player.duration * 1_000)));

  useEffect(() => {
    player.setLooping(true);
    learn();
    return player.listen({ onTime: (position) => stay(position), onStatus: () => learn() });
  }, [player]);
  const follow = useEffectEvent(() => {
    const held = heldAt();
    player.setScrubbing(held !== null);
    seek(held === null ? start : held / 1_000);
    if (isResting || held !== null) player.pause();
    else player.play();
  });
  useEffect(() => {
    follow();
    return scrub?.subscribe(() => follow());
  }, [player, scrub, start, end, isResting]);

  if (!crop) return <VideoView clipped player={player} label="Your video" style={StyleSheet.absoluteFill} />;
  const { window, media } = croppedView(
    crop.frame.width,
    crop.frame.height,
    crop.size.width,
    crop.size.height,
    crop.part,
  );
  return (
    <View style={[styles.window, boxOf(window)]}>
      <VideoView clipped player={player} label="Your video" fit="fill" style={[styles.media, boxOf(media)]} />
    </View>
  );
}

const boxOf = ({ x, y, width, height }: LayoutRect) => ({ left: x, top: y, width, height });

const styles = StyleSheet.create({
  window: { position: 'absolute', overflow: 'hidden', pointerEvents: 'none' },
  media: { position: 'absolute' },
});
