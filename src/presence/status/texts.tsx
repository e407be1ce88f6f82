import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

type FieldKickerProps = {
  children: string;
  /** What can be done with the field, at the end of the same line. */
  right?: string;
  onRight?: () => void;
};

/** Names what is to be chosen below it. */
export function FieldKicker({ children, right, onRight }: FieldKickerProps) {
  const { faint, accent } = useDev2();
  return (
    <View style={styles.kicker}>
      <DText s="kicker.field" color={faint} accessibilityRole="header" style={styles.label}>
        {children}
      </DText>
      {right && (
        <Press accessibilityRole="button" hitSlop={space.g12} onPress={onRight}>
          <DText s="last" color={accent.text}>
            {right}
          </DText>
        </Press>
      )}
    </View>
  );
}

/** A sentence about what is shown above it. */
export function SheetLine({ children, warn = false }: { children: ReactNode; warn?: boolean }) {
  const { warning, muted } = useDev2();
  return (
    <DText s="meta" color={warn ? warning : muted} aria-live={warn ? 'assertive' : 'polite'} style={styles.line}>
      {children}
    </DText>
  );
}

const styles = StyleSheet.create({
  kicker: { flexDirection: 'row', alignItems: 'center', gap: space.g12, marginTop: space.g18, marginBottom: space.g8 },
  label: { flex: 1 },
  line: { marginTop: space.g8 },
});
