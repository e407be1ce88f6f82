/*
 * Lays out choices as a wrapping row of pills that act as one radio group. It holds no state:
 * `value` says which pill is picked, and a press only reports its key through `onChange`.
 */
import { StyleSheet, View } from 'react-native';
import { useTrivia } from '@/games/kit/look/gameLook';
import { pillText } from '@/games/kit/look/pillText';
import { PillButton } from '@/ui/parts/PillButton';
import { cardLook } from './cards';

type Props<Key> = {
  /** What is chosen. */
  label: string;
  choices: readonly { key: Key; title: string }[];
  /**
   * Compared with `===`, so it has to be of the same type as the keys: 2 doesn't pick '2'. A value
   * that matches no key leaves all pills unpicked.
   */
  value: Key;
  /**
   * Without it the pills get no press handler and are announced as disabled, but the picked one
   * still shows.
   */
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
          <PillButton
            key={key}
            accessibilityRole="radio"
            accessibilityState={{ selected: isPicked, disabled: !onChange }}
            aria-checked={isPicked}
            look={{
              box: [styles.chip, cardLook(t, isPicked)],
              text: pillText(14, isPicked ? '600' : '400'),
              ink: t.ink,
            }}
            label={title}
            popOn={isPicked}
            onPress={onChange && (() => onChange(key))}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  chip: { minHeight: 44, paddingVertical: 8, paddingHorizontal: 18, borderRadius: 999 },
});
