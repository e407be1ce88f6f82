/*
 * Draws a pressable card for a circle, with its name, an optional line, a sharing pill and faces.
 * The place in the list picks a tint, which colours both the gradient ground and the glow in the
 * corner. The other colours come from the current palette.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { Glow } from './Glow';
import { GChevron } from './glyphs';
import { onDeepInk } from './inks';
import { SharingPill } from './marks';

/** What tells the circle at this place of a list from its neighbours. */
export function circleTint({ accent, deepA, violetA }: Dev2Palette, index: number): { tint: string; mid: string } {
  // Only the accent follows the palette's own choice of accent. The other two tints are taken from
  // the dark base whatever theme is on.
  const tints = [
    { tint: accent.base, mid: deepA(0.12) },
    { tint: DEV2_BASE.dark.warning, mid: deepA(0.12) },
    { tint: DEV2_BASE.dark.success, mid: violetA(0.12) },
  ] as const;
  // Every third circle looks alike: index 4 gives 4 % 3 = 1, the warning tint. A negative index
  // such as -1 leaves -1, which finds nothing and falls back to the first.
  return tints[index % 3] ?? tints[0];
}

type Props = {
  /**
   * Decides the colours alone, so a circle changes its tint when it moves in the list.
   */
  index: number;
  name: string;
  /**
   * Left out of both the card and its spoken label when it is empty.
   */
  line?: string;
  /** How many share, in words. */
  sharing?: string | null;
  faces?: ReactNode;
  onPress?: () => void;
};

export function CircleCard({ index, name, line, sharing, faces, onPress }: Props) {
  const palette = useDev2();
  const { tint, mid } = circleTint(palette, index);
  const { strong, soft } = onDeepInk(palette);
  // Runs from the tint through `mid` at 60% to a faint overlay, all translucent, so what lies
  // behind the card shows through.
  const ground = `linear-gradient(140deg, ${alpha(tint, 0.38)} 0%, ${mid} 60%, ${palette.over(0.04)} 100%)`;
  // The spoken label joins only what is there: "Family" with no line and "3 share" becomes
  // "Family, 3 share". The View around the faces stays even without them, because a chevron left
  // alone in the row would move to its start.
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={[name, line, sharing].filter(Boolean).join(', ')}
      onPress={onPress}
      style={[styles.card, { borderColor: palette.over(0.12) }, backgroundImage(ground)]}
    >
      <Glow size={160} color={alpha(tint, 0.4)} style={styles.corner} />
      <View style={styles.top}>
        <View style={styles.words}>
          <DText s="card.lg" color={strong} numberOfLines={2}>
            {name}
          </DText>
          {!!line && (
            <DText s="last" color={soft} style={styles.under}>
              {line}
            </DText>
          )}
        </View>
        {!!sharing && <SharingPill>{sharing}</SharingPill>}
      </View>
      <View style={styles.bottom}>
        <View>{faces}</View>
        <GChevron size={18} color={strong} />
      </View>
    </Press>
  );
}

/**
 * The corner offsets push the glow 60 above and 50 beyond the right edge, and the card's hidden
 * overflow cuts it off at the rounded border.
 */
const styles = StyleSheet.create({
  card: { padding: 18, borderWidth: 1, borderRadius: radius.lg, overflow: 'hidden' },
  corner: { top: -60, right: -50 },
  top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: 12 },
  words: { flex: 1, minWidth: 150 }, // what shares less room with the pill goes above it
  under: { marginTop: 3 },
  bottom: {
    marginTop: 18,
    minHeight: 38,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
});
