/*
 * Draws a text field in the app's theme by building a look for the shared TextField from the
 * current palette. Big and code each lay extra styles over that look, and may be combined, while
 * the remaining props go on to TextField as they come.
 */
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { faceOf } from '@/design/type/face';
import { edged } from '../dev2/buttonLook';
import { fieldLook } from '../dev2/fieldLook';
import { TextField, type TextFieldProps } from '../parts/TextField';

type Props = Omit<TextFieldProps, 'look' | 'wrong'> & {
  big?: boolean;
  /** Takes a code: capitals, wide apart, corrected by nobody. */
  code?: boolean;
};

/**
 * The code settings are spread after the caller's props, so they win over an autoCorrect or
 * autoCapitalize passed in.
 */
export function Field({ big = false, code = false, ...field }: Props) {
  const palette = useDev2();
  const look = fieldLook(palette, edged(palette.raised, palette.over(0.09)), big ? 'ring' : 'glow');
  return (
    <TextField
      {...field}
      {...(code && { autoCorrect: false, autoCapitalize: 'characters' })}
      look={{
        ...look,
        box: [look.box, big && styles.bigBox],
        text: [look.text, big && styles.big, code && (field.value ? styles.code : styles.hint)],
      }}
    />
  );
}

const styles = StyleSheet.create({
  bigBox: { minHeight: 64, paddingHorizontal: 18 },
  big: { fontSize: 20, ...faceOf('600') },
  code: { letterSpacing: 1 },
  hint: { fontSize: 15 }, // a sentence, which has to fit beside a button
});
