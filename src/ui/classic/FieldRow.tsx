/*
 * Dresses the shared `TextField` in the theme's colours and puts `action` at its end. The owner
 * holds the text and gets changes through `onChangeText`; this row itself neither cleans nor
 * checks them. Correction and autofill are off for words and codes alike, and only the capitals
 * and the lettering depend on `code`.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control } from '@/design/tokens/sizes';
import { faceOf } from '@/design/type/face';
import { TextField } from '../parts/TextField';

type Props = {
  value: string;
  onChangeText: (text: string) => void;
  placeholder?: string;
  label: string;
  /** Takes a code in place of words. */
  code?: boolean;
  error?: boolean;
  maxLength?: number;
  autoFocus?: boolean;
  /** Stands at the right end. */
  action?: ReactNode;
};

/** A line to write in, with what can be done with it. */
export function FieldRow({ code = false, error = false, action, ...input }: Props) {
  const { c } = useTheme();
  // `styles.code` stands after `styles.input`, so its size of 17 wins over 16. `wrong` names an
  // edge and no ground, so it has no ground colour to put in place of another.
  const look = {
    box: [styles.row, { backgroundColor: c['bg.raised'], borderColor: c['rule.strong'] }],
    focused: { backgroundColor: c['gold.wash'], borderColor: c.gold },
    wrong: { borderColor: c.rust },
    text: [styles.input, code && styles.code, { color: c['text.primary'] }],
    placeholder: c['text.faint'],
    cursor: c.gold,
    selection: c.gold,
  };
  return (
    <TextField
      {...input}
      look={look}
      wrong={error}
      trailing={action}
      autoCapitalize={code ? 'characters' : 'words'}
      autoCorrect={false}
      spellCheck={false}
      autoComplete="off"
      importantForAutofill="no"
    />
  );
}

const styles = StyleSheet.create({
  row: {
    gap: 8,
    minHeight: 52,
    paddingLeft: 16,
    paddingRight: 6,
    borderWidth: control.hairline,
    borderRadius: 16,
  },
  input: { paddingVertical: 0, fontSize: 16, ...faceOf('400') },
  code: { fontSize: 17, letterSpacing: 2 },
});
