/*
 * Shows the birthday as a form field that is pressed rather than typed in, and opens the sheet
 * that changes it. The value belongs to the parent, and the sheet reports straight to the parent's
 * onChange. Only whether the sheet is open is kept here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { type Birthday, birthdayLabel, signOf } from '../birthdays/birthdayRules';
import { BirthdaySheet } from './BirthdaySheet';
import { FieldLabel, fieldBox } from './fields';
import { ink, lightInk, quietAlpha } from './inks';
import { OT } from './texts';

type Props = { value: Birthday | null; onChange: (value: Birthday | null) => void };

export function ObBirthdayField({ value, onChange }: Props) {
  const palette = useDev2();
  const [isOpen, setOpen] = useState(false);
  // Null without a birthday, which is what makes both the shown text and the spoken label fall
  // back to their own wording.
  const label = value && birthdayLabel(value, true);
  // The sheet is mounted on opening and removed on closing, so each opening starts a new draft
  // from the current value. While it is open, the field looks focused.
  return (
    <View style={styles.column}>
      <FieldLabel>Birthday · optional</FieldLabel>
      <Press
        onPress={() => setOpen(true)}
        accessibilityRole="button"
        accessibilityLabel={`Birthday, optional: ${label ?? 'not added'}`}
        accessibilityHint="Opens a day and month picker"
        style={[fieldBox(palette, { focused: isOpen }), styles.box]}
      >
        <OT
          size={16}
          lh={21}
          tabular
          color={label ? ink(palette) : palette.over(quietAlpha(palette, 0.5))}
          style={styles.words}
        >
          {label ?? 'Add your birthday'}
        </OT>
        {value && (
          <OT size={13} lh={18} color={lightInk(palette)}>
            {signOf(value.month, value.day)}
          </OT>
        )}
      </Press>
      {isOpen && <BirthdaySheet value={value} onChange={onChange} onClose={() => setOpen(false)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.g8 },
  box: { paddingHorizontal: space.g16, paddingVertical: space.g12, gap: space.g12 },
  words: { flex: 1, minWidth: 0 },
});
