import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { space } from '@/design/tokens/dev2Scales';
import { rgba } from '@/design/tokens/dev2Shades';
import { backgroundImage } from '@/platform/backgroundImage';
import { useTrivia } from '../look/gameLook';

/** Stays at the bottom, and lets the content leave under it. */
export function StickyFoot({ children }: { children: ReactNode }) {
  const { page } = useTrivia();
  const { bottom } = useSafeAreaInsets();
  const fade = backgroundImage(`linear-gradient(180deg, ${rgba(page, 0)}, ${page} 35%)`);
  return <View style={[styles.foot, fade, { paddingBottom: 28 + bottom }]}>{children}</View>;
}

const styles = StyleSheet.create({
  foot: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingTop: 16,
    paddingHorizontal: space.gutter,
    pointerEvents: 'box-none',
  },
});
