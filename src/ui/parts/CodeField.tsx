import { type ComponentProps, type ReactNode, useRef } from 'react';
import { Pressable, type PressableProps, StyleSheet, TextInput } from 'react-native';
import { keyboard } from '@/platform/keys/keyboard';
import { enterSubmits } from './TextField';

type Props = Omit<ComponentProps<typeof TextInput>, 'style' | 'ref'> & {
  /** Draws what is typed. A press on it brings the keyboard. */
  children: ReactNode;
  /** What the drawing is to those who listen. */
  drawing: Omit<PressableProps, 'children' | 'onPress'>;
};

/** A short code that is drawn by others, and typed into a clear field at the foot of the view around both. */
export function CodeField({ children, drawing, ...input }: Props) {
  const field = useRef<TextInput>(null);

  function focus() {
    // The phone's back button hides the keyboard and leaves the focus, and only a new focus brings the keyboard back.
    if (!keyboard.isShown()) field.current?.blur();
    field.current?.focus();
  }

  return (
    <>
      <Pressable {...drawing} onPress={focus}>
        {children}
      </Pressable>
      <TextInput {...enterSubmits} {...input} ref={field} caretHidden style={styles.field} />
    </>
  );
}

const styles = StyleSheet.create({
  // At the foot, so that all above it stays above the keyboard.
  field: { position: 'absolute', bottom: 0, left: 0, width: 1, height: 1, padding: 0, opacity: 0 },
});
