/*
 * Supplies controls for playing a film and for moving a page shown on the stage. None of them
 * holds state: what to show comes in as props, and a press goes straight to the caller's handler.
 * The scroll buttons wear the fixed video colours, since they lie over the content, while the
 * others follow the theme.
 */
import { StyleSheet, View } from 'react-native';
import { Swap } from '@/design/motion/Swap';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_COUPLES } from '@/design/tokens/dev2Colours';
import { space } from '@/design/tokens/dev2Scales';
import { accentGround } from '@/ui/dev2/buttonLook';
import { IconChevronDown, IconPause, IconPlay } from '@/ui/dev2/icons';
import { lineIcon } from '@/ui/icon';
import { RoundButton } from '@/ui/parts/RoundButton';
import * as shapes from '@/ui/shapes';

type PlayProps = { onPress: () => void; label: string; disabled?: boolean };

/**
 * The props go on whole to RoundButton; only the look and the icon are settled here.
 */
export function BigPlay(props: PlayProps) {
  const p = useDev2();
  return (
    <RoundButton {...props} look={{ size: 52, box: accentGround(p), ink: p.onAccent, dim: 0.55 }}>
      <IconPlay size={20} color={p.onAccent} />
    </RoundButton>
  );
}

const IconTop = lineIcon(shapes.doubleChevronUp, { size: 16, strokeWidth: 2 });
const IconUp = lineIcon(shapes.chevronUp, { size: 16, strokeWidth: 2 });

/**
 * The order here is the order on screen, from the top down. `as const` keeps each `to` a literal,
 * so PageScroll's handler takes exactly these values, and a new row widens its type by itself.
 */
const WAYS = [
  { to: 'top', icon: IconTop, label: 'Back to the top of the page' },
  { to: 'up', icon: IconUp, label: 'Scroll the page up' },
  { to: 'down', icon: IconChevronDown, label: 'Scroll the page down' },
] as const;

/** Moves a page whose own touches scroll the screen around it. */
export function PageScroll({ onScroll }: { onScroll: (to: (typeof WAYS)[number]['to']) => void }) {
  const { videoShade, videoText, videoTrack } = DEV2_COUPLES;
  // In the look below, `reach` is the button's size plus the column's gap, which is just the
  // distance between the centres of two neighbours. Change size, gap and reach together.
  const box = { backgroundColor: alpha(videoShade, 0.8), borderWidth: 1, borderColor: alpha(videoTrack, 0.25) };
  return (
    <View style={styles.scroll}>
      {WAYS.map(({ to, icon: Glyph, label }) => (
        <RoundButton
          key={to}
          look={{ size: 36, reach: 36 + space.g8, box, ink: videoText }}
          label={label}
          onPress={() => onScroll(to)}
        >
          <Glyph size={16} color={videoText} />
        </RoundButton>
      ))}
    </View>
  );
}

/** Shows what the next press does. */
export function PlayPauseGlyph({ playing, size = 15 }: { playing: boolean; size?: number }) {
  const { body } = useDev2();
  return (
    <Swap on={playing} off={<IconPlay size={size} color={body} />} onGlyph={<IconPause size={size} color={body} />} />
  );
}

const styles = StyleSheet.create({
  scroll: { position: 'absolute', right: space.g12, bottom: space.g12, gap: space.g8 },
});
