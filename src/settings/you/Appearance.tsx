import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press, useSlidingPill } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { type AccentKey, accentInk, accentLabel, ACCENTS } from '@/design/tokens/accents';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { radioState } from '@/ui/dev2/settings/radioState';
import { MAX_GROWTH, useShare } from '@/ui/dev2/share';
import { ownColours } from '@/platform/ownColours';

const THEMES = [
  { pref: 'light', label: 'Light' },
  { pref: 'dark', label: 'Dark' },
  { pref: null, label: 'Match phone' },
] as const;

/** How the app looks on this phone. */
export function Appearance() {
  const { accent, setAccent } = useTheme();
  const { muted } = useDev2();
  return (
    <View style={styles.section}>
      <DText s="section" role="heading">
        Appearance
      </DText>
      <View style={styles.part}>
        <DText s="small" color={muted}>
          Theme
        </DText>
        <ThemeChoice />
      </View>
      <View style={styles.part}>
        <DText s="small" color={muted}>
          Accent colour
        </DText>
        <View role="radiogroup" aria-label="Accent colour" style={styles.swatches}>
          {ACCENTS.map((key) => (
            <Swatch key={key} accent={key} isOn={key === accent} onPress={() => setAccent(key)} />
          ))}
        </View>
      </View>
    </View>
  );
}

function ThemeChoice() {
  const { pref, setPref } = useTheme();
  const p = useDev2();
  const { onCell, ready, style } = useSlidingPill(pref ?? 'auto');
  const share = useShare();
  const pill = { backgroundColor: p.accent.base, borderRadius: radius.pill };
  return (
    <View
      role="radiogroup"
      aria-label="Theme"
      style={[styles.well, { backgroundColor: p.well, borderColor: p.wellRule }]}
    >
      {ready && <Animated.View style={[pill, style]} />}
      {THEMES.map(({ pref: choice, label }) => {
        const isOn = choice === pref;
        return (
          <Press
            key={label}
            onLayout={onCell(choice ?? 'auto')}
            {...radioState(isOn)}
            accessibilityLabel={label}
            onPress={() => setPref(choice)}
            style={[styles.cell, share, isOn && !ready && pill]}
          >
            <DText
              s="body.sm"
              weight={isOn ? '600' : '400'}
              color={isOn ? p.onAccent : p.body}
              numberOfLines={1}
              maxFontSizeMultiplier={MAX_GROWTH}
            >
              {label}
            </DText>
          </Press>
        );
      })}
    </View>
  );
}

type SwatchProps = { accent: AccentKey; isOn: boolean; onPress: () => void };

function Swatch({ accent, isOn, onPress }: SwatchProps) {
  const { page } = useDev2();
  const colour = accentInk(accent, 'dark').base;
  return (
    <Press
      {...radioState(isOn)}
      accessibilityLabel={accentLabel(accent)}
      popOn={isOn}
      hitSlop={{ top: 8, bottom: 8, left: 4, right: 4 }}
      onPress={onPress}
      style={[
        styles.swatch,
        { backgroundColor: colour },
        ownColours,
        isOn && { boxShadow: `0 0 0 2px ${page}, 0 0 0 4px ${colour}` },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  section: { gap: space.g14 },
  part: { gap: space.g8 },
  well: { flexDirection: 'row', padding: 4, borderWidth: 1, borderRadius: radius.pill },
  cell: { height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  swatches: { flexDirection: 'row', justifyContent: 'space-between', paddingVertical: space.g6 },
  swatch: { width: 28, height: 28, borderRadius: 14 },
});
