import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, TextInput, type TextStyle, View } from 'react-native';
import { growingField } from '@/platform/screen/growingField';
import { unheard } from '@/platform/keys/unheard';
import { noRing } from '@/ui/parts/noRing';
import type { useComposer } from './useComposer';

type Props = {
  field: ReturnType<typeof useComposer>['field'];
  /** A text of one line: the field's own would wrap, and make the empty field as high as that. */
  placeholder: ReactNode;
  selectionColor: string;
  style: StyleProp<TextStyle>;
};

/** Where a message is written. While it is hidden it keeps its text and the keyboard. */
export function MessageField({ field, placeholder, selectionColor, style }: Props) {
  const { input, text, write, send, isHidden } = field;
  return (
    <View aria-hidden={isHidden} style={[styles.field, isHidden && styles.hidden]}>
      {/* The line is lower than its box, and a finger may come down beside it. */}
      <Pressable {...unheard} hitSlop={2} onPress={() => input.current?.focus()} style={StyleSheet.absoluteFill} />
      {text === '' && (
        <View aria-hidden style={styles.placeholder}>
          {placeholder}
        </View>
      )}
      <TextInput
        ref={input}
        accessibilityLabel="Message"
        multiline
        value={text}
        onChangeText={write}
        onSubmitEditing={send}
        selectionColor={selectionColor}
        cursorColor={selectionColor}
        tabIndex={isHidden ? -1 : 0}
        style={[styles.input, growingField, style]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { flexGrow: 1, flexShrink: 1, minWidth: 0, justifyContent: 'center' },
  hidden: { opacity: 0, pointerEvents: 'none' },
  placeholder: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
  input: {
    padding: 0,
    ...noRing,
  },
});
