import { type ComponentProps, type ReactNode, type Ref, useState } from 'react';
import { type StyleProp, StyleSheet, TextInput, type TextStyle, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { useShakeOn } from '@/design/motion/pops';
import { noRing } from './noRing';

export type FieldLook = {
  /** The fill, the edge, the corners, the least height and the insets at the sides. */
  box: StyleProp<ViewStyle>;
  /** Over the box while somebody writes in it. */
  focused: ViewStyle;
  /** Over both while what stands in it is wrong. */
  wrong?: ViewStyle;
  /** It shakes when its text turns out wrong. */
  shakes?: boolean;
  /** How the text is set, with its colour and the insets above and below. */
  text: StyleProp<TextStyle>;
  placeholder: string;
  cursor: string;
  selection: string;
};

/** "Done" closes a phone's keyboard. In a browser the field keeps the focus, for whoever goes on by keys. */
export const enterSubmits = { submitBehavior: 'blurAndSubmit', blurOnSubmit: false } as const;

export type TextFieldProps = Omit<ComponentProps<typeof TextInput>, 'style' | 'ref'> & {
  ref?: Ref<TextInput>;
  look: FieldLook;
  /** What the field is called, unless it has an `accessibilityLabel`. */
  label?: string;
  /** Whoever shows the field says what is wrong. */
  wrong?: boolean;
  /** Before and after the text, in the same box. */
  leading?: ReactNode;
  trailing?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** A box to write in. */
export function TextField({ look, label, wrong = false, leading, trailing, style, ...input }: TextFieldProps) {
  const [isFocused, setFocused] = useState(false);
  const shake = useShakeOn(wrong && look.shakes === true);
  return (
    <Animated.View style={[styles.box, look.box, isFocused && look.focused, wrong && look.wrong, style, shake]}>
      {leading}
      <TextInput
        placeholderTextColor={look.placeholder}
        cursorColor={look.cursor}
        selectionColor={look.selection}
        {...(!input.multiline && enterSubmits)}
        {...input}
        accessibilityLabel={input.accessibilityLabel ?? label}
        onFocus={(event) => {
          setFocused(true);
          input.onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          input.onBlur?.(event);
        }}
        style={[styles.input, look.text, input.multiline && styles.top]}
      />
      {trailing}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  box: { flexDirection: 'row', alignItems: 'center' },
  input: { flex: 1, minWidth: 0, alignSelf: 'stretch', ...noRing },
  top: { textAlignVertical: 'top' },
});
