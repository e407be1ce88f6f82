import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { type Arrival, Arriving } from '@/design/motion/arrival';
import { QuietFirst } from '@/design/motion/classic/entrances';
import { useStill } from '@/design/motion/reducedMotion';
import { motion } from '@/design/tokens/motion';
import { Hex, type HexProps } from './Hex';

type Person = { letter: string; tone: ToneKey; photoUri?: string | null };

type Props = {
  people: readonly Person[];
  size?: number;
  /** How many show before the rest are counted. */
  max?: number;
};

/** Several people, one over the other, and how many more there are. */
export function HexStack({ people, size = 30, max = 4 }: Props) {
  const shown = people.slice(0, max);
  const more = people.length - shown.length;
  const overlap = Math.round(size * 0.23);
  return (
    <View style={styles.row}>
      <QuietFirst>
        {/* By position: somebody new in a place is drawn there anew, and a shorter row loses its end. */}
        {shown.map((person, i) => (
          <Place key={i} {...person} size={size} overlap={i > 0 ? -overlap : 0} />
        ))}
        {more > 0 && <Place key="more" letter={`+${more}`} size={size} overlap={shown.length > 0 ? -overlap : 0} />}
      </QuietFirst>
    </View>
  );
}

const grown: Arrival = {
  fromOpacity: 1,
  fromScale: 0.7,
  rise: 0,
  duration: motion.pop,
  delay: 0,
  curve: motion.easeOut,
};

function Place({ overlap, ...hex }: HexProps) {
  const still = useStill();
  return (
    <Arriving
      by={still ? null : grown}
      {...(!still && { fadeMs: motion.crossfade, moveMs: motion.standard })}
      style={{ marginLeft: overlap }}
    >
      <Hex {...hex} />
    </Arriving>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row' } });
