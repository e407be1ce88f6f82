import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconLock } from '@/ui/dev2/icons';

/** What the secret chat says itself, between the texts. */
export function SecretNote({ children }: { children: ReactNode }) {
  const { over, muted } = useDev2();
  return (
    <View style={[styles.note, { backgroundColor: over(0.05) }]}>
      <IconLock size={12} color={muted} />
      <DText s="small" color={muted} style={styles.words}>
        {children}
      </DText>
    </View>
  );
}

const styles = StyleSheet.create({
  note: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    maxWidth: '100%',
    gap: space.g6,
    paddingVertical: 6,
    paddingHorizontal: space.g12,
    borderRadius: radius.pill,
  },
  words: { flexShrink: 1, textAlign: 'center' },
});
