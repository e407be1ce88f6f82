/*
 * Shows a row of pills that acts as a list of tabs, with one of them marked as chosen. It keeps no
 * state: the caller passes the chosen key, hears of presses through onChange and has to pass the
 * new key back for the mark to move.
 */
import { StyleSheet } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { PillButton } from '@/ui/parts/PillButton';
import { SideStrip } from '@/ui/parts/SideStrip';

/**
 * The key type is taken from the caller's items, so value and onChange are held to the same set of
 * keys.
 */
type Props<Key extends string> = {
  items: readonly { key: Key; label: string }[];
  /**
   * If it matches no item, no pill is marked.
   */
  value: Key;
  /**
   * Also called for a press on the pill that is already chosen; a caller that does work here has
   * to expect repeats.
   */
  onChange: (key: Key) => void;
};

/** Where stickers come from, one beside the other. */
export function PackPills<Key extends string>({ items, value, onChange }: Props<Key>) {
  const { c } = useTheme();
  return (
    <SideStrip accessibilityRole="tablist" style={styles.row} contentContainerStyle={styles.pills}>
      {items.map(({ key, label }) => {
        // Drives the ground, the rule, the ink and what screen readers are told, so the four can't
        // disagree.
        const isSelected = key === value;
        return (
          <PillButton
            key={key}
            accessibilityRole="tab"
            aria-selected={isSelected}
            look={{
              box: [
                styles.pill,
                { backgroundColor: c[isSelected ? 'gold.wash' : 'plate.tint'] },
                { borderColor: c[isSelected ? 'gold.wash.rule' : 'rule'] },
              ],
              text: classicText('meta', { weight: '500' }),
              ink: c[isSelected ? 'gold.text' : 'text.primary'],
              aside: 0,
              press: PressScale,
            }}
            label={label}
            onPress={() => onChange(key)}
          />
        );
      })}
    </SideStrip>
  );
}

const styles = StyleSheet.create({
  row: { height: control.touchMin },
  pills: { alignItems: 'center', gap: space[2], paddingHorizontal: space[4] },
  pill: { minHeight: 32, paddingHorizontal: space[6], borderWidth: control.hairline },
});
