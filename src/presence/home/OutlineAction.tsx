import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

type Props = { label: string; icon: ReactNode; onPress: () => void };

/** A quiet button that shares its row with others. */
export function OutlineAction({ label, icon, onPress }: Props) {
  const palette = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={[styles.button, { backgroundColor: palette.page, borderColor: palette.hair.base }]}
    >
      {icon}
      <DText s="label" numberOfLines={1} maxFontSizeMultiplier={1.2} style={styles.label}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  button: {
    flex: 1,
    minWidth: 0,
    minHeight: size.segment + space.g8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.g6,
    paddingHorizontal: space.g8,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  label: { flexShrink: 1 },
});
