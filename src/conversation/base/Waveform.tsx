import { StyleSheet, View } from 'react-native';
import { playedBars } from '@/design/motion/maths';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';

type Props = {
  /** Their heights, as `barsFrom` makes them. */
  bars: readonly number[];
  /** How much has been played, from 0 to 1. */
  progress?: number;
  /** Of what has been played, and of the rest. */
  colour: string;
  rest?: string;
  gap?: number;
  /** Of each bar. They get thinner where the room is short. */
  width?: number;
};

export function Waveform({ bars, progress = 0, colour, rest, gap = 2, width = 2.5 }: Props) {
  const { waveOff } = useDev2();
  const played = playedBars(bars.length, progress);
  return (
    <View aria-hidden style={[styles.row, { gap }]}>
      {bars.map((height, index) => (
        <View
          key={index}
          style={[styles.bar, { width, height, backgroundColor: index < played ? colour : (rest ?? waveOff) }]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', flexShrink: 1 },
  bar: { flexShrink: 1, borderRadius: radius.bar },
});
