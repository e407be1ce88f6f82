/*
 * Gives the shared text field the room's look, and sets a small heading over a field. The text
 * stays with the caller, who gets each change and passes the value back.
 */
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { faceOf } from '@/design/type/face';
import { Kicker } from '@/design/type/headings';
import { TextField } from '@/ui/parts/TextField';

type Props = {
  value: string;
  onChangeText: (text: string) => void;
  placeholder?: string;
  /**
   * Required, since it is also the name that a screen reader gives the field.
   */
  label: string;
  multiline?: boolean;
  maxLength?: number;
  /** Whatever else a text field takes. What the field is given itself goes before it. */
  inputProps?: Omit<ComponentProps<typeof TextInput>, 'style'>;
};

export function RoomField({ inputProps, multiline = false, ...props }: Props) {
  const { raised, hair, accent, accentA, text, faint } = useDev2();
  const look = {
    box: [styles.box, { backgroundColor: raised, borderColor: hair.base }],
    focused: { borderColor: accentA(0.55) },
    text: [styles.text, multiline && styles.tall, { color: text }],
    placeholder: faint,
    cursor: accent.base,
    selection: accentA(0.4),
  };
  // The order decides who wins: the field's own props, its label and its look replace the same
  // ones in `inputProps`. Setting `multiline` there has no effect, because the default of false
  // overwrites it. An own prop passed as undefined overwrites too.
  return <TextField {...inputProps} {...props} accessibilityLabel={props.label} multiline={multiline} look={look} />;
}

/** Over a field, what it is for. */
export function FieldKicker({ children }: { children: ReactNode }) {
  return <Kicker style={styles.kicker}>{children}</Kicker>;
}

const styles = StyleSheet.create({
  box: { minHeight: 52, paddingHorizontal: 16, borderWidth: 1, borderRadius: radius.md },
  text: { paddingVertical: 12, fontSize: 16, ...faceOf('400') },
  tall: { minHeight: 96 },
  kicker: { marginBottom: 10 },
});
