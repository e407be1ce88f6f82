import { Fragment, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { screenReader } from '@/platform/keys/screenReader';
import { CodeField } from './CodeField';

type Props = {
  value: string;
  /** Gets the cleaned code: digits, or letters as capitals and digits, and no more than there are boxes. */
  onChange: (value: string) => void;
  length: number;
  /** Finds the code in a longer text that was pasted. */
  findIn?: (text: string) => string;
  letters: boolean;
  autoFocus: boolean;
  label: string;
  hint?: string;
  /** Draws the place of one character. The next one typed comes into the current box. */
  box: (character: string | undefined, isCurrent: boolean) => ReactNode;
};

/** A box for each character of a short code, with a clear field beside them that takes the typing. */
export function CodeEntry({
  value,
  onChange,
  length,
  findIn = (text) => text,
  letters,
  autoFocus,
  label,
  hint,
  box,
}: Props) {
  const [isFocused, setFocused] = useState(false);
  const current = isFocused ? Math.min(value.length, length - 1) : -1;
  const spoken = { accessibilityLabel: label, accessibilityHint: hint };

  // Whoever listens finds either the boxes or the field, never both.
  const drawing = screenReader.findsClearViews
    ? { 'aria-hidden': true, tabIndex: -1 as const }
    : { ...spoken, accessibilityRole: 'button' as const, accessibilityValue: { text: [...value].join(' ') } };
  return (
    <View>
      <CodeField
        {...spoken}
        drawing={{ ...drawing, style: styles.boxes }}
        value={value}
        // It has no limit of its own, which would cut a pasted "AB1-2CD" before the dash is out.
        onChangeText={(text) => onChange(codeOf(findIn(text), letters).slice(0, length))}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        autoFocus={autoFocus}
        keyboardType={letters ? 'default' : 'number-pad'}
        autoCapitalize={letters ? 'characters' : 'none'}
        autoCorrect={false}
        spellCheck={false}
        autoComplete="off"
      >
        {Array.from({ length }, (_, i) => (
          <Fragment key={i}>{box(value[i], i === current)}</Fragment>
        ))}
      </CodeField>
    </View>
  );
}

function codeOf(text: string, letters: boolean): string {
  return letters ? text.toUpperCase().replace(/[^A-Z0-9]/g, '') : text.replace(/[^0-9]/g, '');
}

const styles = StyleSheet.create({ boxes: { flexDirection: 'row', justifyContent: 'center', gap: 8 } });
