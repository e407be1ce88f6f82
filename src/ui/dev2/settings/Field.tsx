import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { TextField, type TextFieldProps } from '../../parts/TextField';
import { edged } from '../buttonLook';
import { fieldLook } from '../fieldLook';
import { Kicker } from './texts';

type Props = Omit<TextFieldProps, 'look' | 'wrong' | 'leading'> & {
  /** What is wrong with the text. */
  error?: string | null;
  /** A few characters before the text, such as a currency. */
  leading?: string;
};

/** A text field with its name above and its error below. */
export function Field({ label, error, leading, ...field }: Props) {
  const palette = useDev2();
  const look = fieldLook(palette, edged(palette.raised, palette.hair.base), 'ring');
  return (
    <View style={styles.column}>
      {label ? <Kicker>{label}</Kicker> : null}
      <TextField
        {...field}
        label={label}
        wrong={Boolean(error)}
        leading={leading ? <DText style={styles.leading}>{leading}</DText> : null}
        look={{ ...look, box: [look.box, styles.box] }}
      />
      {error ? (
        <DText s="meta" color={palette.warning} aria-live="assertive">
          {error}
        </DText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  box: { gap: 10 },
  leading: { fontSize: 16 },
});
