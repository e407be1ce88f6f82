/*
 * Shows two tiles side by side, one for who sees what and one for pausing. Their words and actions
 * come from the parent; the icons and looks are fixed here, the first tinted with the accent and
 * the second on glass. `pressOf` and `Words` take the same tile, so what is heard and what is seen
 * can't drift apart.
 */
import { StyleSheet, View } from 'react-native';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconEye, IconMoon } from '@/ui/dev2/icons';

type Tile = { title: string; sub: string; onPress: () => void };

/** Who sees what of the user, and the way to show nothing for a while. */
export function PrivacyTiles({ sees, pause }: { sees: Tile; pause: Tile }) {
  const { accent, accentA, text, sunken } = useDev2();
  return (
    <View style={styles.row}>
      <Press
        {...pressOf(sees)}
        style={[styles.tile, styles.edged, { backgroundColor: accent.wash, borderColor: accent.rule }]}
      >
        <View style={[styles.icon, { backgroundColor: accentA(0.16) }]}>
          <IconEye size={18} color={accent.text} />
        </View>
        <Words {...sees} />
      </Press>
      <Press {...pressOf(pause)} style={styles.tile}>
        <GlassBackdrop radius={radius.lg} />
        <View style={[styles.icon, { backgroundColor: sunken }]}>
          <IconMoon size={18} color={text} />
        </View>
        <Words {...pause} />
      </Press>
    </View>
  );
}

/**
 * Title and line are joined into one label, so a tile is heard as a single button. `as const`
 * keeps the role a literal; as a plain string it would not fit the prop's type.
 */
const pressOf = ({ title, sub, onPress }: Tile) => ({
  accessibilityRole: 'button' as const,
  accessibilityLabel: `${title}. ${sub}`,
  onPress,
});

function Words({ title, sub }: Tile) {
  const { muted } = useDev2();
  return (
    <View style={styles.words}>
      <DText s="row.strong">{title}</DText>
      <DText s="small" color={muted}>
        {sub}
      </DText>
    </View>
  );
}

/**
 * `flex: 1` with `minWidth: 0` keeps the tiles equally wide, even when one has much longer words.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.g12 },
  tile: { flex: 1, minWidth: 0, gap: space.g12, padding: space.cardPad, borderRadius: radius.lg, overflow: 'hidden' },
  edged: { borderWidth: 1, padding: space.cardPad - 1 }, // its words stand level with those beside it
  icon: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: radius.tile },
  words: { gap: space.g2 },
});
