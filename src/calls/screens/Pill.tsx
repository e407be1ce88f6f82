/*
 * Sets its children in a row on the theme's scrim colour, and keeps no state.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';

/** A small label that stays readable over a picture. */
export const Pill = ({ children }: { children: ReactNode }) => (
  <View style={[styles.pill, { backgroundColor: useTheme().c.scrim }]}>{children}</View>
);

/**
 * `maxWidth` holds the pill within its parent, but a long text must shrink by itself, as
 * GroupTile's does with `flexShrink`.
 */
const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    maxWidth: '100%',
    minHeight: 25,
    paddingHorizontal: 9,
    borderRadius: 5,
  },
});
