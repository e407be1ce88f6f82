/*
 * Provides two kinds of text in the quiet colour: an uppercase heading over rows, and a sentence
 * that can also report an error.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useChatx, xs } from './chatx';

/** Stands over a group of rows. */
export function XKicker({ children, style }: { children: ReactNode; style?: StyleProp<ViewStyle> }) {
  const { quiet } = useChatx();
  // The style lands on the view around the words, so a caller can move the heading but not restyle
  // its letters.
  return (
    <View style={style}>
      <DText s="small" color={quiet} accessibilityRole="header" style={styles.kicker}>
        {children}
      </DText>
    </View>
  );
}

/**
 * error changes the announcement as well as the colour: an assertive line interrupts a screen
 * reader, a polite one waits its turn.
 */
type LineProps = { children: ReactNode; center?: boolean; error?: boolean };

/** A sentence in place of something, or about it. */
export function XLine({ children, center = false, error = false }: LineProps) {
  const { quiet, danger } = useChatx();
  return (
    <DText
      s="body.sm"
      color={error ? danger : quiet}
      aria-live={error ? 'assertive' : 'polite'}
      style={[styles.line, center && styles.centred]}
    >
      {children}
    </DText>
  );
}

const styles = StyleSheet.create({
  kicker: { textTransform: 'uppercase', letterSpacing: xs.track },
  line: { marginTop: space.g12 },
  centred: { textAlign: 'center' },
});
