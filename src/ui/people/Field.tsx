import type { ComponentProps } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius, size } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { faceOf } from '@/design/type/face';
import { noRing } from '../parts/noRing';
import { useFieldInput } from '../parts/useFieldInput';

type Props = ComponentProps<typeof TextInput> & {
  big?: boolean;
  /** Takes a code: capitals, wide apart, corrected by nobody. */
  code?: boolean;
};

export function Field({ big = false, code = false, style, ...field }: Props) {
  const palette = useDev2();
  const { isFocused, input } = useFieldInput(field);
  const { text, raised, over } = palette;
  const atRest = { backgroundColor: raised, borderColor: over(0.09) };
  return (
    <TextInput
      {...input}
      {...(code && { autoCorrect: false, autoCapitalize: 'characters' })}
      style={[
        styles.field,
        { color: text },
        big && styles.big,
        code && (field.value ? styles.code : styles.hint),
        isFocused ? focusRing(palette, big) : atRest,
        style,
      ]}
    />
  );
}

function focusRing(palette: Dev2Palette, big: boolean) {
  const { accent, accentA } = palette;
  return big
    ? { backgroundColor: accent.wash, borderColor: accentA(0.55), boxShadow: `0 0 0 4px ${accentA(0.1)}` }
    : { backgroundColor: accentA(0.16), borderColor: accentA(0.7), boxShadow: shadow.focus(palette) };
}

const styles = StyleSheet.create({
  field: {
    minHeight: size.input,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: radius.md,
    ...noRing,
    fontSize: 16,
    ...faceOf('400'),
  },
  big: { minHeight: 64, paddingHorizontal: 18, fontSize: 20, ...faceOf('600') },
  code: { letterSpacing: 1 },
  hint: { fontSize: 15 }, // a sentence, which has to fit beside a button
});
