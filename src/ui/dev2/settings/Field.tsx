import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { noRing } from '../../parts/noRing';
import { useFieldInput } from '../../parts/useFieldInput';
import { Kicker } from './texts';

type Props = ComponentProps<typeof TextInput> & {
  label?: string;
  /** What is wrong with the text. */
  error?: string | null;
  /** A few characters before the text, such as a currency. */
  leading?: string;
  trailing?: ReactNode;
};

/** A text field with its name above and its error below. */
export function Field({ label, accessibilityLabel = label, error, leading, trailing, style, ...field }: Props) {
  const { accent, accentA, raised, hair, text, warning, warningRule } = useDev2();
  const { isFocused, input } = useFieldInput(field);
  const ground = isFocused
    ? { backgroundColor: accent.wash, borderColor: accentA(0.55), boxShadow: `0 0 0 4px ${accentA(0.1)}` }
    : { backgroundColor: raised, borderColor: hair.base };
  return (
    <View style={styles.column}>
      {label ? <Kicker>{label}</Kicker> : null}
      <View style={[styles.box, ground, error ? { borderColor: warningRule } : null]}>
        {leading ? <DText style={styles.leading}>{leading}</DText> : null}
        <TextInput accessibilityLabel={accessibilityLabel} {...input} style={[styles.input, { color: text }, style]} />
        {trailing}
      </View>
      {error ? (
        <DText s="meta" color={warning} aria-live="assertive">
          {error}
        </DText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: size.input,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  leading: { fontSize: 16 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 50,
    ...noRing,
    fontSize: 16,
    ...faceOf('400'),
  },
});
