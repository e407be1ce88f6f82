import { useRef, useState } from 'react';
import { Pressable, StyleSheet, TextInput, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSelectPop } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { keyboard } from '@/platform/keyboard';
import { screenReader } from '@/platform/screenReader';

type Props = {
  value: string;
  /** Gets the cleaned code: digits, or letters as capitals and digits, and no more than there are boxes. */
  onChange: (value: string) => void;
  length?: number;
  letters?: boolean;
  label?: string;
  autoFocus?: boolean;
};

/** A box for each character of a short code, with a clear field beside them that takes the typing. */
export function CodeBoxes(props: Props) {
  const { value, onChange, length = 6, letters = false, label = 'Code', autoFocus = false } = props;
  const field = useRef<TextInput>(null);
  const [isFocused, setFocused] = useState(false);
  const current = isFocused ? Math.min(value.length, length - 1) : -1;
  const spoken = `${label}, ${value.length} of ${length}`;

  function focus() {
    // The phone's back button hides the keyboard and leaves the focus, and only a new focus brings the keyboard back.
    if (!keyboard.isShown()) field.current?.blur();
    field.current?.focus();
  }

  // Whoever listens finds either the boxes or the field, never both.
  return (
    <View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={spoken}
        aria-hidden={screenReader.findsClearViews}
        tabIndex={screenReader.findsClearViews ? -1 : 0}
        onPress={focus}
        style={styles.boxes}
      >
        {Array.from({ length }, (_, i) => (
          <Box key={i} character={value[i]} isCurrent={i === current} />
        ))}
      </Pressable>
      <TextInput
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
        accessibilityLabel={spoken}
        style={styles.field}
      />
    </View>
  );
}

function codeOf(text: string, letters: boolean): string {
  return letters ? text.toUpperCase().replace(/[^A-Z0-9]/g, '') : text.replace(/[^0-9]/g, '');
}

function Box({ character, isCurrent }: { character: string | undefined; isCurrent: boolean }) {
  const palette = useDev2();
  const { accent, fill, hair } = palette;
  const pop = useSelectPop(character !== undefined);
  const look = {
    backgroundColor: character ? accent.wash : fill,
    borderColor: character || isCurrent ? accent.rule : hair.card,
    boxShadow: isCurrent ? shadow.focus(palette) : undefined,
  };
  return (
    <Animated.View style={[styles.box, look, pop]}>
      {character ? (
        <DText s="code" maxFontSizeMultiplier={1.2}>
          {character}
        </DText>
      ) : null}
      {isCurrent && !character && <View style={[styles.caret, { backgroundColor: accent.base }]} />}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  boxes: { flexDirection: 'row', gap: space.g8 },
  box: {
    flex: 1,
    minWidth: 0,
    height: 58,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
  },
  caret: { width: 2, height: 26, borderRadius: 1 },
  // At the boxes' foot, which so stays above the keyboard.
  field: { position: 'absolute', bottom: 0, left: 0, width: 1, height: 1, padding: 0, opacity: 0, outlineWidth: 0 },
});
