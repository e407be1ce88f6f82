/*
 * Draws two kinds of pressable tile and a row that is only read. The tiles leave pressing, label
 * and layout to TileButton and hand it a look made of a box, a well round the icon and a text
 * style. An icon comes in as a function, which is called here with a colour, so the theme decides
 * the colour and the caller only the shape.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { fromLeft } from '@/design/type/textStyle';
import { accentGround, edged } from '@/ui/dev2/buttonLook';
import { TileButton } from '@/ui/parts/TileButton';
import type { IconIn } from './RoundButton';

type ActionTileProps = {
  label: string;
  icon: IconIn;
  primary?: boolean;
  disabled?: boolean;
  onPress?: () => void;
  accessibilityLabel?: string;
};

/** One of the things to do with a person, in a row of them. */
export function ActionTile({ icon, primary = false, ...action }: ActionTileProps) {
  const p = useDev2();
  // The square style gives both looks a border 1 wide. The primary one makes it transparent
  // instead of dropping it, so its icon has the same room as in the plain tiles beside it. The
  // borderColor must come after the spread, or one from accentGround would win.
  const ground = primary ? { ...accentGround(p), borderColor: 'transparent' } : edged(p.sunken, p.over(0.09));
  return (
    <TileButton {...action} look={{ box: styles.action, well: [styles.square, ground], text: { s: 'chip' } }}>
      {icon(primary ? p.onAccent : p.text)}
    </TileButton>
  );
}

type QuickTileProps = { label: string; icon: IconIn; onPress?: () => void };

/** One of the things to do with a circle, in a row of them. */
export function QuickTile({ icon, ...action }: QuickTileProps) {
  const { raised, over, sunken, accent } = useDev2();
  const box = [styles.quick, edged(raised, over(0.06))];
  const well = [styles.well, { backgroundColor: sunken }];
  // The text may grow with the system's font size, but no further than 1.2 times, as several of
  // these tiles share a row.
  return (
    <TileButton {...action} look={{ box, well, text: { s: 'label', maxFontSizeMultiplier: 1.2, style: fromLeft } }}>
      {icon(accent.text)}
    </TileButton>
  );
}

type StatusRowProps = {
  icon: IconIn;
  label: string;
  value: string;
  /** There is nothing to know; the value says why. */
  absent?: boolean;
};

/** Something to know about a person. */
export function StatusRow({ icon, label, value, absent = false }: StatusRowProps) {
  const { over, muted, text } = useDev2();
  // Being accessible as a whole, the row is read in one go: the label Battery with the value Low
  // is spoken as "Battery, Low". An absent value is muted, and the row is also drawn at 0.6
  // opacity.
  return (
    <View
      accessible
      role="group"
      accessibilityLabel={`${label}, ${value}`}
      style={[styles.status, absent && styles.absent]}
    >
      <View style={[styles.statusIcon, { backgroundColor: over(0.06) }]}>{icon(muted)}</View>
      <DText s="label" weight="400" style={styles.label}>
        {label}
      </DText>
      <DText s="last" color={absent ? muted : text} style={styles.value}>
        {value}
      </DText>
    </View>
  );
}

/**
 * The flex of 1 in action and quick gives the tiles of a row equal widths.
 */
const styles = StyleSheet.create({
  action: { flex: 1, gap: 6 },
  square: { width: 50, height: 50, borderWidth: 1, borderRadius: radius.md },
  quick: { flex: 1, alignItems: 'stretch', gap: 12, padding: 14, borderRadius: radius.md },
  well: { width: 36, height: 36, borderRadius: radius.tile },
  status: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10, paddingHorizontal: 14 },
  statusIcon: {
    width: size.rowIcon,
    height: size.rowIcon,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.tile,
  },
  label: { maxWidth: '50%' },
  value: { flexShrink: 1, marginLeft: 'auto', minWidth: 0, maxWidth: 170, textAlign: 'right' },
  absent: { opacity: 0.6 },
});
