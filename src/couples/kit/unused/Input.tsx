/*
 * Draws a text input by giving a theme-coloured look to the shared TextField, and wraps it in a
 * Field when there is a heading. It holds no text itself: the value comes in and changes go out
 * through the props.
 */
import { StyleSheet } from 'react-native';
import { Field } from '@/conversation/unused/pages/Field';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius } from '@/design/tokens/sizes';
import { type as scale } from '@/design/tokens/typeScale';
import { faceOf } from '@/design/type/face';
import { TextField } from '@/ui/parts/TextField';

type Props = {
  value: string;
  onChangeText: (text: string) => void;
  placeholder?: string;
  label: string;
  multiline?: boolean;
  maxLength?: number;
  /** Shows over it what it is for. */
  heading?: string;
  /** Under it, with a heading. */
  note?: string;
};

export function Input({ multiline = false, maxLength = 500, heading, note, ...props }: Props) {
  const { c } = useTheme();
  // In a style list the later entry wins and false is skipped, so tall lifts the minimum height
  // from 48 to 96 for a multiline input alone.
  const look = {
    box: [styles.box, multiline && styles.tall, { backgroundColor: c['bg.raised'], borderColor: c['rule.strong'] }],
    focused: { borderColor: c.gold },
    text: [styles.text, { color: c['text.primary'] }],
    placeholder: c['text.faint'],
    cursor: c.gold,
    selection: c['gold.wash.rule'],
  };
  const input = <TextField {...props} multiline={multiline} maxLength={maxLength} look={look} />;
  // An empty heading counts as none, and a note without a heading isn't drawn, since it is handed
  // to Field alone.
  if (!heading) return input;
  return (
    <Field label={heading} note={note}>
      {input}
    </Field>
  );
}

const styles = StyleSheet.create({
  box: { minHeight: 48, paddingHorizontal: 13, borderWidth: control.hairline, borderRadius: radius.md },
  tall: { minHeight: 96 },
  text: { paddingVertical: 11, fontSize: scale['title.bar'].size, ...faceOf('400') },
});
