/*
 * Shows the user as others will see them: a large hexagon with a camera badge for choosing the
 * picture, a small one at the head of a card, and the lines that such a card holds. `ProfileHex`
 * and `YouHead` share `YouHex`, so ring, inside and letter take the same colours in both sizes.
 * Colours come from the palette on each render and the values arrive as props; nothing is kept
 * here.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Press } from '@/design/motion';
import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE, DEV2_PLUM } from '@/design/tokens/dev2Colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { darkRgba, mix } from '@/design/tokens/dev2Shades';
import { DEV2_ONBOARDING } from '@/ui/people/dev2Onboarding';
import { Glow } from './Glow';
import { ObCamera } from './icons';
import { ink } from './inks';
import { OT } from './texts';

type You = { letter: string; uri?: string | null };

/**
 * The small form is 0.38 of the large one, 42 of 110 in width and 16 of 42 in the letter. The ring
 * is thicker than that: it would be 2.1 and is 2.5.
 */
const hexes = {
  large: { size: 110, height: 124, ringWidth: 5.5, letterSize: 42 },
  small: { size: 42, height: 47, ringWidth: 2.5, letterSize: 16 },
};

function YouHex({ letter, uri, form }: You & { form: keyof typeof hexes }) {
  const palette = useDev2();
  const { accent } = palette;
  return (
    <RingedHex
      {...hexes[form]}
      tone="you"
      ring={accent.light}
      bg={insideOf(palette)}
      fg={accent.text}
      letter={letter}
      uri={uri}
    />
  );
}

/**
 * The order matters: a dark theme takes its wash whatever the accent, and only then does plum get
 * its fixed light colour. Other accents have their inside mixed from their base and the raised
 * light ground.
 */
function insideOf({ theme, accent }: Dev2Palette): string {
  if (theme === 'dark') return accent.wash2;
  if (accent.base === DEV2_PLUM.base) return DEV2_ONBOARDING.youInnerLight;
  return mix(accent.base, DEV2_BASE.light.raised, 0.69);
}

type ProfileProps = You & { onPick: () => void; pickLabel: string };

/** The user as others will see them. A press chooses the picture. */
export function ProfileHex({ letter, uri, onPick, pickLabel }: ProfileProps) {
  const { theme, onAccent, onDeep } = useDev2();
  const lift = `0 6px 14px ${darkRgba(theme, DEV2_BASE.dark.shade, 0.3)}`;
  // The glow comes first, so the hexagon lies over it. The badge is inside the `Press`, so
  // touching it picks a picture too.
  return (
    <View style={styles.profile}>
      <Glow size={209} />
      <Press onPress={onPick} accessibilityRole="button" accessibilityLabel={pickLabel}>
        <YouHex letter={letter} uri={uri} form="large" />
        <View style={[styles.badge, { backgroundColor: onDeep, boxShadow: lift }]}>
          <ObCamera size={15} strokeWidth={2} color={onAccent} />
        </View>
      </Press>
    </View>
  );
}

/** The top of a card that shows the user as others see them. */
export function YouHead({ title, sub, ...you }: You & { title: string; sub: string }) {
  const palette = useDev2();
  return (
    <View style={styles.head}>
      <YouHex {...you} form="small" />
      <View style={styles.words}>
        <OT size={16} lh={21} weight="600" color={ink(palette)}>
          {title}
        </OT>
        <OT size={11} lh={15} color={palette.over(0.65)}>
          {sub}
        </OT>
      </View>
    </View>
  );
}

type LineProps = {
  icon: ReactNode;
  label: string;
  value: string;
  /**
   * Has no effect while `quiet` is set.
   */
  valueColor?: string;
  /** There is no value yet, and the words say so. */
  quiet?: boolean;
  tabular?: boolean;
};

/** One thing that others see of the user. */
export function CardLine({ icon, label, value, valueColor, quiet = false, tabular }: LineProps) {
  const palette = useDev2();
  const { fontScale } = useWindowDimensions();
  const { over } = palette;
  // With enlarged text the row may wrap and the value takes as many lines as it needs; at a scale
  // of 1 or less it is cut after two.
  return (
    <View style={[styles.line, fontScale > 1 && styles.wrapping]}>
      <View style={[styles.cell, { backgroundColor: over(0.12) }]}>{icon}</View>
      <OT size={12} lh={17} color={over(0.65)} style={styles.label}>
        {label}
      </OT>
      <OT
        size={13.5}
        lh={18}
        numberOfLines={fontScale > 1 ? undefined : 2}
        tabular={tabular}
        color={quiet ? over(0.65) : (valueColor ?? ink(palette))}
        style={styles.value}
      >
        {value}
      </OT>
    </View>
  );
}

/**
 * `marginLeft: 'auto'` keeps a value at the right edge even on a line of its own. `minWidth: 0`
 * lets the words shrink beside the hexagon instead of pushing out of the row.
 */
const styles = StyleSheet.create({
  profile: { alignItems: 'center', justifyContent: 'center' },
  badge: {
    position: 'absolute',
    right: -2,
    bottom: 12,
    width: 34,
    height: 34,
    borderRadius: 17,
    alignItems: 'center',
    justifyContent: 'center',
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, minWidth: 0 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  // With large text a long value stands under its label.
  wrapping: { flexWrap: 'wrap', rowGap: 2 },
  cell: { width: 28, height: 28, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  label: { flexGrow: 1 },
  value: { flexShrink: 1, marginLeft: 'auto', textAlign: 'right' },
});
