/*
 * Shows the user a preview of their own battery as circles get it: a face, a line of words, and
 * the mark with its figure. The words and the mark are decided apart, but both from the mode, the
 * charge and the same showsBattery test, so a change to one needs a look at the other.
 */
import { StyleSheet, View } from 'react-native';
import { CountRoll } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Card } from '@/ui/dev2/settings/surfaces';
import { BATTERY_SHOWN_PCT, type BatteryMode, showsBattery } from '@/rooms/ledger/presence';
import { BatteryMark } from './BatteryMark';
import { PreviewHex } from './PreviewHex';

type Props = {
  name: string;
  photo: string | null;
  mode: BatteryMode | null;
  /** Whether anybody could see it. */
  isShared: boolean;
  /** Null when the phone doesn't tell. */
  pct: number | null;
};

/** How the user's battery looks to their circles now. */
export function BatteryPreview({ name, photo, mode, isShared, pct }: Props) {
  const { muted, warning, text } = useDev2();
  // The warning colour starts just under the limit; a charge equal to it keeps the text colour.
  const ink = pct !== null && pct < BATTERY_SHOWN_PCT ? warning : text;
  return (
    <Card>
      <View style={styles.row}>
        <PreviewHex letter={name} uri={photo} />
        <View style={styles.words}>
          <DText s="row.title">How you’ll look</DText>
          <DText s="meta" color={muted} aria-live="polite">
            {isShared ? batteryLine(mode, pct) : "You're not in a circle yet, so nobody sees it."}
          </DText>
        </View>
        {mode !== null && pct !== null && showsBattery(pct, mode) && (
          <View style={styles.battery}>
            <BatteryMark pct={pct} colour={ink} />
            <CountRoll s="label" value={`${pct}%`} color={ink} />
          </View>
        )}
      </View>
    </Card>
  );
}

/**
 * The order of the cases matters. A mode that differs between circles comes first, as no other
 * line would be true of all of them. Being off comes before the unknown charge, since a missing
 * figure makes no difference then. Past the null check, the charge can go to showsBattery.
 */
function batteryLine(mode: BatteryMode | null, pct: number | null): string {
  if (mode === null) return 'Your circles are set differently. Pick one to use everywhere.';
  if (mode === 'never') return 'Battery is off in every circle.';
  if (pct === null) return "This phone doesn't say its battery level, so nothing is shown.";
  if (mode === 'always') return 'Your circles see the figure';
  return showsBattery(pct, mode)
    ? `Battery shows only under ${BATTERY_SHOWN_PCT}%`
    : `Hidden for now. It shows under ${BATTERY_SHOWN_PCT}%.`;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
  battery: { flexDirection: 'row', alignItems: 'center', gap: space.g6 },
});
