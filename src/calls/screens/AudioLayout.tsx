import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/ThemeContext';
import type { AccentKey } from '@/design/tokens/accents';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { RollingNumber } from '@/ui/classic/dates/RollingNumber';
import { Hex } from '@/ui/classic/Hex';
import { CallGround } from '../kit/CallGround';
import { SpeakingHex } from '../kit/SpeakingRing';

type Props = {
  kicker: string;
  name: string;
  clock: string;
  note: string | null;
  panel: ReactNode;
  aura: AccentKey | null;
  speaking: boolean;
  ringColour: string | null;
};

/** On a lower screen the person shrinks, so that the clock stays in sight above the panel. */
const SHORT = 700;

/** A call between two by voice. The panel keeps its place; what stands over it scrolls where there is no room. */
export function AudioLayout({ kicker, name, clock, note, panel, aura, speaking, ringColour }: Props) {
  const { c } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const isShort = useWindowDimensions().height < SHORT;
  const size = isShort ? 64 : 112;
  const avatar = <Hex letter={name} tone="ink" size={size} ring />;
  return (
    <View style={styles.screen}>
      <CallGround accent={aura} />
      <View style={[styles.parts, { paddingTop: top + 20, paddingBottom: bottom + 16 }]}>
        <ScrollView style={styles.person} contentContainerStyle={styles.words} showsVerticalScrollIndicator={false}>
          <Text variant="kicker" color={c['text.muted']}>
            {kicker}
          </Text>
          <View style={[styles.avatar, isShort && styles.near]}>
            {ringColour ? (
              <SpeakingHex on={speaking} colour={ringColour} size={size}>
                {avatar}
              </SpeakingHex>
            ) : (
              avatar
            )}
          </View>
          <Text
            variant="display.1"
            accessibilityRole="header"
            numberOfLines={isShort ? 1 : 2}
            maxFontSizeMultiplier={1.25}
            style={[styles.name, isShort && styles.small]}
          >
            {name}
          </Text>
          <RollingNumber value={clock} color={c.gold} style={styles.clock} />
          {note !== null && (
            <Text variant="micro" style={styles.note}>
              {note}
            </Text>
          )}
        </ScrollView>
        {panel}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  parts: { flex: 1, gap: space[7], paddingHorizontal: space.gutter },
  person: { flex: 1 },
  words: { flexGrow: 1, alignItems: 'center', gap: space[6] },
  avatar: { padding: 18 }, // the light around it
  near: { padding: 10 },
  name: { fontSize: 34, lineHeight: 40, textAlign: 'center' },
  small: { fontSize: 24, lineHeight: 30 },
  clock: { fontSize: 15 },
  note: { textAlign: 'center' },
});
