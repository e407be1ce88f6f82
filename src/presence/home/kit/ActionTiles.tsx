import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import type { Icon } from '@/ui/icon';

type Tile = { label: string; icon: Icon; onPress: () => void };

/** Ways to other people, side by side. */
export function ActionTiles({ tiles }: { tiles: readonly Tile[] }) {
  const { raised, hair, accent } = useDev2();
  return (
    <View style={styles.row}>
      {tiles.map(({ label, icon: Glyph, onPress }) => (
        <Press
          key={label}
          accessibilityRole="button"
          accessibilityLabel={label}
          onPress={onPress}
          style={[styles.tile, { backgroundColor: raised, borderColor: hair.base }]}
        >
          <Glyph size={20} strokeWidth={1.7} color={accent.text} />
          <DText s="chip" numberOfLines={1} maxFontSizeMultiplier={1.2}>
            {label}
          </DText>
        </Press>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.g10 },
  tile: {
    flex: 1,
    minWidth: 0,
    alignItems: 'center',
    gap: space.g8,
    paddingVertical: space.g14,
    paddingHorizontal: space.g4,
    borderWidth: 1,
    borderRadius: radius.md,
  },
});
