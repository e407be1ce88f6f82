/*
 * Draws the small pills of a couple's room: `RoomChip`, which can be pressed, and `RoomTag`, which
 * can't. Whether `onPress` is given decides both the role that a screen reader hears and whether
 * the chip is enabled, so a chip without a handler is announced as text. Colours come from the
 * theme and the couple's ink.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_COUPLES_ALL } from '@/design/tokens/dev2Colours';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { accentInk, useCouplesInk } from './couplesInk';

type Props = {
  label: string;
  icon?: ReactNode;
  /** Without one it only says something. */
  onPress?: () => void;
  /**
   * Read out in place of the label, for when the visible words say too little alone.
   */
  accessibilityLabel?: string;
  /** In green: it holds. */
  verified?: boolean;
};

/** A few words in a couple's room, to be read or to be pressed. */
export function RoomChip({ label, icon, onPress, accessibilityLabel, verified: isVerified = false }: Props) {
  // The prop is renamed to `isVerified` because the ink's colour is called `verified` too.
  const { chip, hair, body } = useDev2();
  const { verified } = useCouplesInk();
  // The green ground is the verified colour at 12% and has no border; the plain one has a border
  // of 1.
  const ground = isVerified
    ? { backgroundColor: alpha(DEV2_COUPLES_ALL.verified, 0.12) }
    : { backgroundColor: chip, borderWidth: 1, borderColor: hair.strong };
  return (
    <Press
      accessibilityRole={onPress ? 'button' : 'text'}
      accessibilityLabel={accessibilityLabel ?? label}
      onPress={onPress}
      disabled={!onPress}
      hitSlop={6}
      style={[styles.chip, ground]}
    >
      {icon}
      <DText s="meta" color={isVerified ? verified : body}>
        {label}
      </DText>
    </Press>
  );
}

/** A smaller one, which is only read. */
export function RoomTag({ label, accent: isAccent = false }: { label: string; accent?: boolean }) {
  // The accent changes both the ground and the words.
  const p = useDev2();
  return (
    <View style={[styles.tag, { backgroundColor: isAccent ? p.chip : p.pageDeep }]}>
      <DText s="micro" color={isAccent ? accentInk(p) : p.body}>
        {label}
      </DText>
    </View>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g6,
    paddingVertical: 7,
    paddingHorizontal: space.g12,
    borderRadius: radius.pill,
  },
  tag: { paddingVertical: 2, paddingHorizontal: 7, borderRadius: radius.pill },
});
