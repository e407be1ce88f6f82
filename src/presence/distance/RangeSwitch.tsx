import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { accentGround } from '@/ui/dev2/buttonLook';
import { inWell } from '@/ui/dev2/Segmented';
import { radioState } from '@/ui/dev2/settings/radioState';

export type Range = 'now' | 'today' | 'week';

const RANGES: readonly { key: Range; label: string }[] = [
  { key: 'now', label: 'Now' },
  { key: 'today', label: 'Today' },
  { key: 'week', label: 'This week' },
];

/** From when the distances are. */
export function RangeSwitch({ value, onChange }: { value: Range; onChange: (range: Range) => void }) {
  const palette = useDev2();
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel="When" style={[styles.track, inWell(palette).track]}>
      {RANGES.map(({ key, label }) => {
        const isOn = key === value;
        return (
          <Press
            key={key}
            onPress={() => onChange(key)}
            popOn={isOn}
            {...radioState(isOn)}
            style={[styles.option, isOn && accentGround(palette)]}
          >
            <DText s="body.sm" weight={isOn ? '600' : '400'} color={isOn ? palette.onAccent : palette.body}>
              {label}
            </DText>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  track: { flexDirection: 'row', padding: space.g4, borderRadius: radius.md },
  option: {
    flex: 1,
    minHeight: size.segment,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.tile,
  },
});
