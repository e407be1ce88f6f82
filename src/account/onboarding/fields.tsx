/*
 * Builds the text field of the forms: a label over a boxed input, with an eye button when the
 * field is secure. fieldBox works out the box from palette and state, and ObField hands TextField
 * one box for rest, one for focus and a border colour for an error. The one state kept here is
 * whether a hidden text is revealed; the typed text is left to TextField and the caller.
 */
import { type ReactNode, type Ref, useState } from 'react';
import { StyleSheet, type TextInput, View, type ViewStyle } from 'react-native';
import { Press, Swap } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { rgba } from '@/design/tokens/dev2Shades';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { TextField, type TextFieldProps } from '@/ui/parts/TextField';
import { ObEye } from './icons';
import { errInk, ink, quietAlpha } from './inks';

/**
 * quietAlpha lifts a weak alpha on the light theme: the default 0.5 becomes 0.65 there and stays
 * 0.5 on dark.
 */
export function FieldLabel({ children, alpha = 0.5 }: { children: ReactNode; alpha?: number }) {
  const palette = useDev2();
  return (
    <DText s="kicker.field" color={palette.over(quietAlpha(palette, alpha))}>
      {children}
    </DText>
  );
}

/** `ring` shows a ring around the box while it has the focus. */
type FieldLook = { focused?: boolean; error?: boolean; ring?: boolean };

/** The box of a field, also for controls that only look like one. */
export function fieldBox(palette: Dev2Palette, { focused, error, ring }: FieldLook): ViewStyle {
  const { accent, accentA, over } = palette;
  // An error outranks the focus for the border, but a focused box keeps its tinted ground even
  // then.
  const rule = focused ? rgba(accent.light, 0.7) : over(0.14);
  return {
    minHeight: size.input,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
    backgroundColor: focused ? accentA(0.16) : over(0.06),
    borderColor: error ? errInk(palette) : rule,
    ...(focused && ring && { boxShadow: shadow.focus(palette) }),
  };
}

/**
 * The three names are left out because ObField fills them itself: wrong comes from error, and ref
 * from inputRef.
 */
type Props = Omit<TextFieldProps, 'look' | 'ref' | 'wrong'> & {
  label: string;
  labelAlpha?: number;
  error?: boolean;
  /** Hides what is typed until the user asks to see it. */
  secure?: boolean;
  ring?: boolean;
  /** Gets the input, to move the focus to it. */
  inputRef?: Ref<TextInput>;
};

export function ObField({ labelAlpha, error, secure = false, ring, inputRef, ...field }: Props) {
  const palette = useDev2();
  const { accent, over } = palette;
  const [revealed, setRevealed] = useState(false);
  const look = {
    box: [fieldBox(palette, {}), styles.box],
    focused: fieldBox(palette, { focused: true, ring }),
    wrong: { borderColor: errInk(palette) },
    text: [styles.input, { color: ink(palette) }],
    placeholder: over(quietAlpha(palette, 0.5)),
    cursor: accent.light,
    selection: accent.light,
  };
  // The caller's props are spread first, so those set after them win, secureTextEntry and trailing
  // among them. Text is masked only while secure is true and revealed is false; a plain field gets
  // no eye.
  return (
    <View style={styles.column}>
      <FieldLabel alpha={labelAlpha}>{field.label}</FieldLabel>
      <TextField
        {...field}
        ref={inputRef}
        look={look}
        wrong={error}
        secureTextEntry={secure && !revealed}
        trailing={secure && <Reveal revealed={revealed} onPress={() => setRevealed(!revealed)} />}
      />
    </View>
  );
}

/**
 * The eye is 18 wide, and 13 of hit slop on either side widen the touch area to 44. The label
 * names what a press will do, not the present state.
 */
function Reveal({ revealed, onPress }: { revealed: boolean; onPress: () => void }) {
  const { theme, over, muted } = useDev2();
  const colour = theme === 'dark' ? over(0.7) : muted;
  return (
    <Press
      onPress={onPress}
      hitSlop={13}
      accessibilityRole="button"
      accessibilityLabel={revealed ? 'Hide password' : 'Show password'}
    >
      <Swap on={revealed} off={<ObEye color={colour} />} onGlyph={<ObEye shut color={colour} />} />
    </Press>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.g8 },
  box: { paddingHorizontal: space.g16, gap: space.g12 },
  input: { minHeight: 50, padding: 0, fontSize: 16, ...faceOf('400') },
});
