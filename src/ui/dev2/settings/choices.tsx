import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { RadioCheck } from '../checks';
import { radioState } from './radioState';

/** Marks the chosen one of several. What it stands in takes the press. */
export const RadioMark = ({ on }: { on: boolean }) => <RadioCheck checked={on} />;

type ChoiceProps = { title: string; sub?: string; on: boolean; onPress: () => void };

/** One of several, each on a card of its own. */
export function ChoiceCard({ title, sub, on, onPress }: ChoiceProps) {
  const { accent, accentA, raised, wellRule, faint } = useDev2();
  return (
    <Press
      onPress={onPress}
      popOn={on}
      accessibilityLabel={sub ? `${title}. ${sub}` : title}
      {...radioState(on)}
      style={[
        styles.card,
        on
          ? { backgroundColor: accent.wash, borderColor: accentA(0.5) }
          : { backgroundColor: raised, borderColor: wellRule },
      ]}
    >
      <View style={styles.words}>
        <DText s="row.title" weight={on ? '600' : '400'}>
          {title}
        </DText>
        {sub ? (
          <DText s="chip" color={faint} style={styles.sub}>
            {sub}
          </DText>
        ) : null}
      </View>
      <RadioMark on={on} />
    </Press>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16, borderWidth: 1, borderRadius: radius.md },
  words: { flex: 1, minWidth: 0 },
  sub: { marginTop: 2 },
});
