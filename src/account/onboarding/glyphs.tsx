/*
 * Turns short kind names into icons, with size and colour set for the place they stand in: 22 in
 * the link colour on a tile, 14 in the main ink on a card line. The colours follow the theme's
 * palette, apart from the Google mark, whose four paths take fixed brand colours.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { brand } from '@/design/tokens/drawnObjects';
import { ObBattery, ObHeart, ObLock, ObMail, ObPin } from './icons';
import { ink, link } from './inks';

/** Stands over the headline of a screen. */
export function IconTile({ children }: { children: ReactNode }) {
  const { over } = useDev2();
  return <View style={[styles.tile, { backgroundColor: over(0.1), borderColor: over(0.16) }]}>{children}</View>;
}

/** For an `IconTile`. */
export function TileGlyph({ kind }: { kind: 'mail' | 'lock' | 'pin' }) {
  // The components in this map live at module level, so building it anew on each render doesn't
  // remount the icon.
  const Icon = { mail: ObMail, lock: ObLock, pin: ObPin }[kind];
  return <Icon size={22} color={link(useDev2())} />;
}

/** For a `CardLine`. */
export function LineGlyph({ kind }: { kind: 'place' | 'feeling' | 'battery' }) {
  const Icon = { place: ObPin, feeling: ObHeart, battery: ObBattery }[kind];
  return <Icon size={14} color={ink(useDev2())} />;
}

/**
 * Takes accent.text on both themes, whereas link would turn to accent.lightest on dark.
 */
export const EmailGlyph = () => <ObMail size={17} color={useDev2().accent.text} />;

/** On the buttons that lead to Google. */
export const GoogleGlyph = () => (
  <Svg width={18} height={18} viewBox="0 0 48 48" aria-hidden style={[styles.google]}>
    <Path
      fill={brand.googleRed}
      d="M24 9.5c3.54 0 6.71 1.22 9.21 3.6l6.85-6.85C35.9 2.38 30.47 0 24 0 14.62 0 6.51 5.38 2.56 13.22l7.98 6.19C12.43 13.72 17.74 9.5 24 9.5z"
    />
    <Path
      fill={brand.googleBlue}
      d="M46.98 24.55c0-1.57-.15-3.09-.38-4.55H24v9.02h12.94c-.58 2.96-2.26 5.48-4.78 7.18l7.73 6c4.51-4.18 7.09-10.36 7.09-17.65z"
    />
    <Path
      fill={brand.googleYellow}
      d="M10.53 28.59c-.48-1.45-.76-2.99-.76-4.59s.27-3.14.76-4.59l-7.98-6.19C.92 16.46 0 20.12 0 24c0 3.88.92 7.54 2.56 10.78l7.97-6.19z"
    />
    <Path
      fill={brand.googleGreen}
      d="M24 48c6.48 0 11.93-2.13 15.89-5.81l-7.73-6c-2.15 1.45-4.92 2.3-8.16 2.3-6.26 0-11.57-4.22-13.47-9.91l-7.98 6.19C6.51 42.62 14.62 48 24 48z"
    />
  </Svg>
);

/**
 * The tile's 52 includes its border. flexShrink 0 keeps the Google mark at 18 where a long label
 * crowds it.
 */
const styles = StyleSheet.create({
  google: { flexShrink: 0 },
  tile: {
    width: 52,
    height: 52,
    borderWidth: 1,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
