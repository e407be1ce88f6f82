import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { space } from '@/design/tokens/dev2Scales';
import { rgba } from '@/design/tokens/dev2Shades';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { useTrivia } from '../look/gameLook';

type Props = {
  /** Stands below the content, where a keyboard can lift it, in place of over it. */
  below?: boolean;
  children: ReactNode;
};

/** How much of the foot in front of its buttons the content leaves under. */
export const FOOT_FADE = 16;

/** Stays at the bottom, and lets the content leave under it. */
export function StickyFoot({ below = false, children }: Props) {
  const { page } = useTrivia();
  const { bottom } = useSafeAreaInsets();
  const fade = backgroundImage(`linear-gradient(180deg, ${rgba(page, 0)}, ${page} 35%)`);
  const place = below ? styles.below : styles.over;
  return <View style={[styles.foot, place, fade, { paddingBottom: (below ? 18 : 28) + bottom }]}>{children}</View>;
}

const styles = StyleSheet.create({
  foot: { paddingTop: FOOT_FADE, paddingHorizontal: space.gutter, pointerEvents: 'box-none' },
  over: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  below: { marginTop: -FOOT_FADE },
});
