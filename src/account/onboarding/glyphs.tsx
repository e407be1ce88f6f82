import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { ObBattery, ObHeart, ObLock, ObMail, ObPin } from './icons';
import { ink, link } from './inks';

/** Stands over the headline of a screen. */
export function IconTile({ children }: { children: ReactNode }) {
  const { over } = useDev2();
  return <View style={[styles.tile, { backgroundColor: over(0.1), borderColor: over(0.16) }]}>{children}</View>;
}

/** For an `IconTile`. */
export function TileGlyph({ kind }: { kind: 'mail' | 'lock' | 'pin' }) {
  const Icon = { mail: ObMail, lock: ObLock, pin: ObPin }[kind];
  return <Icon size={22} color={link(useDev2())} />;
}

/** For a `CardLine`. */
export function LineGlyph({ kind }: { kind: 'place' | 'feeling' | 'battery' }) {
  const Icon = { place: ObPin, feeling: ObHeart, battery: ObBattery }[kind];
  return <Icon size={14} color={ink(useDev2())} />;
}

export const EmailGlyph = () => <ObMail size={17} color={useDev2().accent.text} />;

const styles = StyleSheet.create({
  tile: {
    width: 52,
    height: 52,
    borderWidth: 1,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
