/*
 * Shows the end of a pause on a glass card: a moon, the clock in large figures and the user's own
 * hexagon. It works nothing out about time; the caller hands in the clock and the day as a
 * matching pair. For a screen reader the whole row is one element with a single label, so the day
 * is spoken even when it is today and the card doesn't show it.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { GlassCard } from '@/ui/dev2/cards';
import { IconMoon } from '@/ui/dev2/icons';

type Props = {
  clock: string;
  day: 'today' | 'tomorrow';
  /** The user's name, of which the first letter shows, or their photo. */
  letter: string;
  /**
   * Null when there is no photo to show.
   */
  uri: string | null;
};

/** When a pause will end. */
export function MoonCard({ clock, day, letter, uri }: Props) {
  const { moonTile, moonInk, muted } = useDev2();
  // At exactly 1.3 the hexagon still shows; above that it goes. The clock itself stops growing at
  // 1.5 times its size, since it has to fit on one line.
  const isLarge = useWindowDimensions().fontScale > 1.3; // the time needs the room
  return (
    <GlassCard>
      <View accessible role="group" accessibilityLabel={`Paused until ${clock} ${day}`} style={styles.row}>
        <View style={[styles.tile, { backgroundColor: moonTile }]}>
          <IconMoon size={22} color={moonInk} />
        </View>
        <View style={styles.words}>
          <DText s="last" color={muted}>
            {day === 'today' ? 'Quiet until' : 'Quiet until tomorrow'}
          </DText>
          <DText s="figure.lg" numberOfLines={1} maxFontSizeMultiplier={1.5}>
            {clock}
          </DText>
        </View>
        {!isLarge && <Hex size={34} height={38} letter={letter} uri={uri} />}
      </View>
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  tile: { width: 48, height: 48, borderRadius: radius.md, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1, minWidth: 0 },
});
