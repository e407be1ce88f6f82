import { Fragment, type ReactNode, useRef, useState } from 'react';
import { Pressable, StyleSheet, TextInput, View } from 'react-native';
import { keyboard } from '@/platform/keyboard';
import { screenReader } from '@/platform/screenReader';

type Props = {
  value: string;
  /** Gets the cleaned code: digits, or letters as capitals and digits, and no more than there are boxes. */
  onChange: (value: string) => void;
  length: number;
  letters: boolean;
  autoFocus: boolean;
  label: string;
  hint?: string;
  /** Draws the place of one character. The next one typed comes into the current box. */
  box: (character: string | undefined, isCurrent: boolean) => ReactNode;
};

/** A box for each character of a short code, with a clear field beside them that takes the typing. */
export function CodeEntry({ value, onChange, length, letters, autoFocus, label, hint, box }: Props) {
  const field = useRef<TextInput>(null);
  const [isFocused, setFocused] = useState(false);
  const current = isFocused ? Math.min(value.length, length - 1) : -1;
  const spoken = { accessibilityLabel: label, accessibilityHint: hint };

  function focus() {
    // The phone's back button hides the keyboard and leaves the focus, and only a new focus brings the keyboard back.
    if (!keyboard.isShown()) field.current?.blur();
    field.current?.focus();
  }

  // Whoever listens finds either the boxes or the field, never both.
  return (
    <View>
      <Pressable
        {...(screenReader.findsClearViews
          ? { 'aria-hidden': true, tabIndex: -1 }
          : { ...spoken, accessibilityRole: 'button', accessibilityValue: { text: [...value].join(' ') } })}
        onPress={focus}
        style={styles.boxes}
      >
        {Array.from({ length }, (_, i) => (
          <Fragment key={i}>{box(value[i], i === current)}</Fragment>
        ))}
      </Pressable>
      <TextInput
        {...spoken}
        ref={field}
        value={value}
        // It has no limit of its own, which would cut a pasted "AB1-2CD" before the dash is out.
        onChangeText={(text) => onChange(codeOf(text, letters).slice(0, length))}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        autoFocus={autoFocus}
        keyboardType={letters ? 'default' : 'number-pad'}
        autoCapitalize={letters ? 'characters' : 'none'}
        autoCorrect={false}
        spellCheck={false}
        autoComplete="off"
        caretHidden
        style={styles.field}
      />
    </View>
  );
}

function codeOf(text: string, letters: boolean): string {
  return letters ? text.toUpperCase().replace(/[^A-Z0-9]/g, '') : text.replace(/[^0-9]/g, '');
}

const styles = StyleSheet.create({
  boxes: { flexDirection: 'row', justifyContent: 'center', gap: 8 },
  // At the boxes' foot, which so stays above the keyboard.
  field: { position: 'absolute', bottom: 0, left: 0, width: 1, height: 1, padding: 0, opacity: 0 },
});
