/*
 * Sets two kinds of small text: the outcome of an action, which is also announced, and a muted
 * remark, which isn't. Both take the caller's style last, so it can override theirs.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';

type SaidProps = { children?: ReactNode; error?: boolean; style?: StyleProp<TextStyle> };

/** How an action went. Screen readers say it too. */
export function Said({ children, error = false, style }: SaidProps) {
  const { c } = useTheme();
  // Nothing to say, an empty string included, draws nothing, so callers can pass a message that
  // may be missing. The hook stands above this return because hooks must run on every render.
  if (!children) return null;
  return (
    <Text
      variant="body.sm"
      color={c[error ? 'rust' : 'text.body']}
      accessibilityLiveRegion={error ? 'assertive' : 'polite'}
      style={style}
    >
      {children}
    </Text>
  );
}

type NoteProps = { children?: ReactNode; centre?: boolean; style?: StyleProp<TextStyle> };

/** A remark at the foot of something. */
export function Note({ children, centre = false, style }: NoteProps) {
  const { c } = useTheme();
  return (
    <Text variant="meta" color={c['text.muted']} style={[styles.note, centre && styles.centred, style]}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  note: { fontSize: 12.5, lineHeight: 18 },
  centred: { textAlign: 'center' },
});
