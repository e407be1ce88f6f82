/*
 * Shows one emoji of the set, moving or still, and makes it a button only if a tap has something
 * to do. Whether it moves is boiled down to `play`: a number while it runs, null while it stands.
 * `useOneLoop` raises that number at a tap, which starts the picture over, and its timer ends the
 * single loop after `ms`.
 */
import { useEffect, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useAwake } from '@/design/motion/useAwake';
import { useMotion } from '@/design/motion/useMotion';
import { LoopingPicture } from '@/platform/pictures/loopingPicture';
import type { LiveEmojiName } from './emojiTable';
import { LIVE_EMOJI } from './liveEmojiSet';

type Props = {
  name: LiveEmojiName;
  size?: number;
  /** Over and over, which is the usual. */
  playing?: boolean;
  /** A tap plays it once, from the beginning. */
  playOnPress?: boolean;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  label?: string;
};

export function LiveEmoji({ name, size = 40, playing = true, playOnPress = false, onPress, style, label }: Props) {
  const { anim, still, ms, label: word } = LIVE_EMOJI[name];
  const { loops } = useMotion();
  const isAwake = useAwake();
  const { plays, isOnce, playOnce } = useOneLoop(ms);
  const spoken = label ?? word;
  // Reduced motion or not being awake wins over both `playing` and a tap.
  const picture = { loop: anim, still, size, play: loops && isAwake && (playing || isOnce) ? plays : null };
  if (!playOnPress && !onPress) {
    return (
      <View style={style}>
        <LoopingPicture {...picture} label={spoken} />
      </View>
    );
  }
  function press() {
    // With motion reduced nothing is counted, but the caller still hears of the tap below.
    if (playOnPress && loops) playOnce();
    onPress?.();
  }
  // `Press` carries the spoken name here, so the picture inside gets no label.
  return (
    <Press accessibilityRole="button" accessibilityLabel={spoken} hitSlop={8} onPress={press} style={style}>
      <LoopingPicture {...picture} />
    </Press>
  );
}

/** Counts the plays that were asked for, and says whether the last one still runs. */
function useOneLoop(ms: number) {
  const [{ plays, isOnce }, setPlay] = useState({ plays: 0, isOnce: false });
  useEffect(() => {
    if (!isOnce) return;
    // Keeps `plays` as it is, since a new number would restart an emoji that loops on.
    const end = setTimeout(() => setPlay({ plays, isOnce: false }), ms);
    // A tap during a loop changes `plays`, which clears the old timer first and gives the new loop
    // its full time.
    return () => clearTimeout(end);
  }, [plays, isOnce, ms]);
  return { plays, isOnce, playOnce: () => setPlay((last) => ({ plays: last.plays + 1, isOnce: true })) };
}
