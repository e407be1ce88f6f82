import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { cardLook } from './cards';

type Props<Key> = {
  /** What is chosen. */
  label: string;
  choices: readonly { key: Key; title: string }[];
  value: Key;
  onChange?: (key: Key) => void;
};

/** One choice among a few words. */
export function ChipRow<Key extends string | number>({ label, choices, value, onChange }: Props<Key>) {
  const t = useTrivia();
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={label} style={styles.row}>
      {choices.map(({ key, title }) => {
        const isPicked = key === value;
        return (
          <Press
            key={key}
            onPress={onChange && (() => onChange(key))}
            disabled={!onChange}
            popOn={isPicked}
            accessibilityRole="radio"
            accessibilityLabel={title}
            accessibilityState={{ selected: isPicked, disabled: !onChange }}
            aria-checked={isPicked}
            style={[styles.chip, cardLook(t, isPicked)]}
          >
            <GText size={14} weight={isPicked ? '600' : '400'}>
              {title}
            </GText>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  chip: { minHeight: 44, justifyContent: 'center', paddingVertical: 8, paddingHorizontal: 18, borderRadius: 999 },
});
