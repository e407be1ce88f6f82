/*
 * Wraps TextField in the palette's look, with a label above and an error below. `error` alone
 * drives both the message and the field's `wrong` state, so the two can't disagree.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { TextField, type TextFieldProps } from '../parts/TextField';
import { edged } from './buttonLook';
import { fieldLook } from './fieldLook';

/**
 * `look` and `wrong` are left out because Input sets them itself. An empty `error` counts as none:
 * no line, and the field isn't marked.
 */
type Props = Omit<TextFieldProps, 'look' | 'wrong'> & {
  /** What is wrong with the text. The field shakes when this comes up. */
  error?: string | null;
  big?: boolean;
};

/** A text field with its name above and its error below. */
export function Input({ label, error, big = false, ...field }: Props) {
  const palette = useDev2();
  const look = { ...fieldLook(palette, edged(palette.fill, palette.hair.card)), shakes: true };
  return (
    <View style={styles.column}>
      {label ? (
        <DText s="kicker.field" color={palette.over(0.5)}>
          {label}
        </DText>
      ) : null}
      <TextField
        {...field}
        label={label}
        wrong={Boolean(error)}
        look={big ? { ...look, text: [look.text, styles.big] } : look}
      />
      {error ? (
        <DText s="meta" color={palette.warning} aria-live="assertive">
          {error}
        </DText>
      ) : null}
    </View>
  );
}

/**
 * `big` comes last in the list of text styles, so its size and face win over those from
 * `fieldLook`.
 */
const styles = StyleSheet.create({
  column: { gap: space.g8 },
  big: { fontSize: 20, ...faceOf('600') },
});
