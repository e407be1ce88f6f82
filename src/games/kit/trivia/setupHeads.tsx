/*
 * Draws the headings of the screens before a game: one for the setup, one for picking a game and a
 * small label above a section. In both large headings a heavier word is nested in the light text,
 * so it flows and wraps with the sentence and needs only its weight set.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText, weightRun } from '../look/GText';
import { useTrivia } from '../look/gameLook';

/**
 * The heading may grow with the phone's text size by a quarter at most, from 34 to 42.5.
 */
export function SetupHead() {
  const { acc, accT } = useTrivia();
  return (
    <View style={styles.head}>
      <View style={styles.kicker}>
        <View style={[styles.rule, { backgroundColor: acc }]} />
        <GText size={11} ls={2.4} upper color={accT}>
          Trivia night
        </GText>
      </View>
      <GText size={34} lh={40} weight="300" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
        Who knows <Text style={weightRun('700')}>more?</Text>
      </GText>
    </View>
  );
}

/**
 * `where` can be long, so its lines are limited; the heading below isn't cut.
 */
export function PickHead({ where }: { where: string }) {
  const lines = useRoomyLine();
  return (
    <View style={styles.head}>
      <GText size={13} color={useTrivia().accT} numberOfLines={lines}>
        {where}
      </GText>
      <GText size={40} lh={44} weight="300" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
        Pick a <Text style={weightRun('700')}>game.</Text>
      </GText>
    </View>
  );
}

/**
 * Has no header role, so a group under it needs a spoken label of its own.
 */
export function SectionLabel({ label }: { label: string }) {
  return (
    <GText size={11} ls={0.9} upper color={useTrivia().w(0.5)} style={styles.section}>
      {label}
    </GText>
  );
}

const styles = StyleSheet.create({
  head: { gap: 10 },
  kicker: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  rule: { width: 18, height: 1 },
  section: { marginTop: 22, marginBottom: 10, marginHorizontal: 2 },
});
