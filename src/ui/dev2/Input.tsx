import type { ComponentProps } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useShakeOn } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { noRing } from '../parts/noRing';
import { useFieldInput } from '../parts/useFieldInput';

type Props = ComponentProps<typeof TextInput> & {
  label?: string;
  /** What is wrong with the text. The field shakes when this comes up. */
  error?: string | null;
  big?: boolean;
};

/** A text field with its name above and its error below. */
export function Input({ label, error, big = false, style, ...field }: Props) {
  const palette = useDev2();
  const { isFocused, input } = useFieldInput(field);
  const shake = useShakeOn(Boolean(error));
  const { accentA, fill, hair, warning, warningRule } = palette;
  const ground = isFocused
    ? { backgroundColor: accentA(0.16), borderColor: accentA(0.7), boxShadow: shadow.focus(palette) }
    : { backgroundColor: fill, borderColor: hair.card };
  return (
    <View style={styles.column}>
      {label ? (
        <DText s="kicker.field" color={palette.over(0.5)}>
          {label}
        </DText>
      ) : null}
      <Animated.View style={shake}>
        <TextInput
          accessibilityLabel={label}
          {...input}
          style={[
            styles.field,
            big && styles.big,
            { color: palette.text },
            ground,
            error ? { borderColor: warningRule } : null,
            style,
          ]}
        />
      </Animated.View>
      {error ? (
        <DText s="meta" color={warning} aria-live="assertive">
          {error}
        </DText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.g8 },
  field: {
    minHeight: size.input,
    paddingHorizontal: space.g16,
    paddingVertical: space.g14,
    borderWidth: 1,
    borderRadius: radius.md,
    ...noRing,
    fontSize: 16,
    ...faceOf('400'),
  },
  big: { fontSize: 20, ...faceOf('600') },
});
