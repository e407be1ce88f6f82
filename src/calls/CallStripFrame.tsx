import { usePathname } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from '@/store';
import { useLoaded } from '@/ui/parts/useLoaded';
import { useCalls } from './CallContext';
import { useInPictureInPicture } from './phone/useInPictureInPicture';
import { hasStrip } from './window/hasStrip';

const load = () => import('./window/CallStrip');

/**
 * Shows a strip above every screen while a call rings or runs elsewhere. It stands around the whole app, so it hears only
 * whether there is one, and hands down the same insets until that changes.
 */
export function CallStripFrame({ children }: { children: ReactNode }) {
  const { state, incoming } = useCalls();
  const path = usePathname();
  const isInWindow = useInPictureInPicture();
  const isThere = useStore({
    subscribe(listener) {
      const releases = [state.subscribe(listener), incoming.subscribe(listener)];
      return () => releases.forEach((release) => release());
    },
    get: () => hasStrip(state.get(), incoming.get(), path),
  });
  const insets = useSafeAreaInsets();
  const isShown = isThere && !isInWindow;
  const strip = useLoaded(load, isShown, {});
  const below = isShown ? { ...insets, top: 0 } : insets;
  return (
    <View style={styles.frame}>
      {strip ?? (isShown && <View style={{ height: insets.top }} />)}
      <View style={styles.frame}>
        <SafeAreaInsetsContext value={below}>{children}</SafeAreaInsetsContext>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1 } });
