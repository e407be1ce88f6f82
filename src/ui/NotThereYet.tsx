/*
 * Fills a route with its title, a line of text and one button. The button calls `onBack` if there
 * is one. Otherwise it asks the router, goes back where there is a history, and goes to the start
 * route where the screen was opened alone.
 */
import { router, useRootNavigationState } from 'expo-router';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useTabBarClearance } from '@/ui/dev2/tabBar/clearance';
import { Button } from './dev2/Button';
import { ScreenAmbient } from './dev2/grounds';

type Props = {
  title: string;
  /** Instead of the way back through the app. */
  onBack?: () => void;
};

/** Stands where a screen is still to be built, and leads back to what there is. */
export function NotThereYet({ title, onBack }: Props) {
  const { muted } = useDev2();
  // Pads the page above and below alike, which keeps the words in the middle.
  const barRoom = useTabBarClearance(); // some of these are tabs
  // Without a key the root navigator isn't ready yet. Until then the button shows only for a given
  // `onBack`, which doesn't need the router.
  const ready = useRootNavigationState()?.key !== undefined;
  return (
    <View style={styles.screen}>
      <ScreenAmbient />
      <ScrollView contentContainerStyle={[styles.page, { paddingVertical: barRoom }]}>
        <DText s="display.md" accessibilityRole="header" style={styles.centred}>
          {title}
        </DText>
        <DText color={muted} style={styles.centred}>
          This screen isn’t there yet.
        </DText>
        {(onBack || ready) && (
          <Button
            variant="secondary"
            label={onBack || router.canGoBack() ? 'Back' : 'Home'}
            onPress={onBack ?? (() => (router.canGoBack() ? router.back() : router.navigate('/')))}
            style={styles.button}
          />
        )}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: space.g12, paddingHorizontal: 32 },
  centred: { textAlign: 'center' },
  button: { marginTop: space.g12, paddingHorizontal: 28 },
});
