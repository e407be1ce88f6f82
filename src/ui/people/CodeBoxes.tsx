import { useRef, useState } from 'react';
import { Pressable, StyleSheet, TextInput, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { keyboard } from '@/platform/keyboard';

type Props = {
  value: string;
  /** Gets capitals and digits alone, and no more than there are boxes. */
  onChange: (value: string) => void;
  length?: number;
  autoFocus?: boolean;
  error?: boolean;
};

/** A box for each character of an invite code, over one field that takes the typing. */
export function CodeBoxes({ value, onChange, length = 6, autoFocus = false, error = false }: Props) {
  const input = useRef<TextInput>(null);
  const [focused, setFocused] = useState(false);

  function focus() {
    // A field keeps the focus when the phone's back button hides the keyboard, and only a new focus brings it back.
    if (!keyboard.isShown()) input.current?.blur();
    input.current?.focus();
  }

  return (
    <View>
      <Pressable accessible={false} aria-hidden tabIndex={-1} onPress={focus} style={styles.boxes}>
        {Array.from({ length }, (_, i) => (
          <Box key={i} character={value[i]} hasCaret={focused && i === value.length} isWrong={error} />
        ))}
      </Pressable>
      <TextInput
        ref={input}
        value={value}
        // Without a limit of its own: it would cut a pasted "ABC-123" before the dash is out.
        onChangeText={(text) => onChange(codeOf(text).slice(0, length))}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        autoFocus={autoFocus}
        autoCapitalize="characters"
        autoCorrect={false}
        spellCheck={false}
        autoComplete="off"
        importantForAutofill="no"
        caretHidden
        accessibilityLabel="Invite code"
        accessibilityHint="Type the 6-character code from the person who invited you"
        style={styles.input}
      />
    </View>
  );
}

function codeOf(text: string): string {
  return text.toUpperCase().replace(/[^A-Z0-9]/g, '');
}

type BoxProps = { character?: string; hasCaret: boolean; isWrong: boolean };

function Box({ character, hasCaret, isWrong }: BoxProps) {
  const { accent, accentA, over, warningRule } = useDev2();
  const edge = character || hasCaret ? accentA(0.55) : over(0.14);
  const ground = character ? accent.wash : over(0.06);
  return (
    <View style={[styles.box, { backgroundColor: ground, borderColor: isWrong ? warningRule : edge }]}>
      {character && <DText s="code">{character}</DText>}
      {hasCaret && <View style={[styles.caret, { backgroundColor: accent.base }]} />}
    </View>
  );
}

const styles = StyleSheet.create({
  boxes: { flexDirection: 'row', justifyContent: 'center', gap: 8 },
  box: {
    flex: 1,
    minWidth: 0,
    maxWidth: 64,
    height: 58,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
  },
  caret: { width: 2, height: 26, borderRadius: 1 },
  input: {
    position: 'absolute',
    bottom: 0, // so that the boxes, too, stay above the keyboard
    left: 0,
    width: 1,
    height: 1,
    padding: 0,
    outlineStyle: 'solid',
    outlineWidth: 0,
    color: 'transparent', // a phone's screen reader passes over what has no opacity at all
  },
});
