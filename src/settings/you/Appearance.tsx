/*
 * Lets the user pick a theme and an accent colour. Both choices are read from `useTheme` and
 * written back through its setters, so nothing is kept here and the controls show whatever the
 * context holds. Theme is a row of segments, accent a group of swatches that act as radio buttons.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { type AccentKey, accentInk, accentLabel, ACCENTS } from '@/design/tokens/accents';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { edged } from '@/ui/dev2/buttonLook';
import { Segments } from '@/ui/dev2/Segmented';
import { radioState } from '@/ui/dev2/settings/radioState';
import { ownColours } from '@/platform/screen/ownColours';

/**
 * `as const` keeps the keys as literals, so that `ThemeChoice` can pass them to `setPref` without
 * a cast.
 */
const THEMES = [
  { key: 'light', label: 'Light' },
  { key: 'dark', label: 'Dark' },
  { key: 'auto', label: 'Match phone' },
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

/**
 * The context stores "Match phone" as null, while a segment needs a key. So null is shown as
 * `auto`, and `auto` is written back as null.
 */
function ThemeChoice() {
  const { pref, setPref } = useTheme();
  const p = useDev2();
  return (
    <Segments
      choice="Theme"
      items={THEMES}
      value={pref ?? 'auto'}
      onChange={(key) => setPref(key === 'auto' ? null : key)}
      edge={1}
      track={[styles.well, edged(p.well, p.wellRule)]}
      pill={{ backgroundColor: p.accent.base, borderRadius: radius.pill }}
      cellHeight={40}
      ink={p.onAccent}
    />
  );
}

type SwatchProps = { accent: AccentKey; isOn: boolean; onPress: () => void };

/**
 * The ring is two shadows, the first on top: 2 px in the page colour, then 4 px in the swatch's
 * own. That leaves a 2 px gap and a 2 px ring, and as shadows take no room the row doesn't shift.
 * `hitSlop` widens the touch area from 28 by 28 to 36 by 44.
 */
function Swatch({ accent, isOn, onPress }: SwatchProps) {
  const { page } = useDev2();
  // Asks for the dark variant whatever the theme, so a swatch keeps its colour when the theme
  // changes.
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
  well: { borderRadius: radius.pill },
  swatches: { flexDirection: 'row', justifyContent: 'space-between', paddingVertical: space.g6 },
  swatch: { width: 28, height: 28, borderRadius: 14 },
});
