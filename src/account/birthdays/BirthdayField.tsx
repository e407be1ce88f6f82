/*
 * Shows a chosen day as a pressable field and mounts the picker over the screen while it is open.
 * The value stays with the caller: what the picker chooses goes straight to `onChange`, and the
 * shown text changes once a new `value` comes down. The field itself remembers only whether the
 * picker is open.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconCalendar } from '@/ui/classic/icons';
import { BirthdayPicker } from './BirthdayPicker';
import { type Birthday, birthdayLabel } from './birthdayRules';

type Props = {
  value: Birthday | null;
  /** Null when the user deletes it. */
  onChange: (value: Birthday | null) => void;
  label?: string;
  placeholder?: string;
  yearNote?: string;
  /** The next ten years are allowed too, and no sign shows. */
  future?: boolean;
  /**
   * Delete shows in the picker only when this holds and there is a value to delete.
   */
  removable?: boolean;
  /** Stands at the right end, in place of the icon. */
  aside?: string | null;
};

/** A birthday, or another day that comes back every year. A press opens a picker. */
export function BirthdayField({ value, placeholder = 'Add your birthday', aside, ...picker }: Props) {
  // The picker requires these four, so their defaults are settled here; `onChange` stays behind in
  // `picker`.
  const { label = 'Birthday', yearNote = 'Only you ever see the year.', future = false, removable = true } = picker;
  const { raised, hair, text, faint, muted } = useDev2();
  // The picker mounts anew at each opening, so its pending choice starts from the current `value`
  // and an abandoned one is lost.
  const [isOpen, setOpen] = useState(false);
  // Serves the eye and the screen reader alike. The year is written only if there is one.
  const shown = value ? birthdayLabel(value, true) : placeholder;
  return (
    <>
      <Press
        accessibilityRole="button"
        accessibilityLabel={`${label}: ${shown}`}
        accessibilityHint="Opens a day and month picker"
        onPress={() => setOpen(true)}
        style={[styles.field, { backgroundColor: raised, borderColor: hair.base }]}
      >
        <DText color={value ? text : faint} style={styles.value}>
          {shown}
        </DText>
        {aside ? (
          <DText s="body.sm" color={muted}>
            {aside}
          </DText>
        ) : (
          <IconCalendar size={18} color={faint} />
        )}
      </Press>
      {isOpen && (
        <BirthdayPicker
          {...{ value, label, yearNote, future, removable }}
          onChange={picker.onChange}
          onClose={() => setOpen(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 52,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: radius.card,
  },
  value: { flex: 1, minWidth: 0 },
});
