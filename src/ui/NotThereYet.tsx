import { router, useRootNavigationState } from 'expo-router';
import { Pressable, StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';

type Props = { title: string };

/** Stands where a screen is still to be built, and leads back to what there is. */
export function NotThereYet({ title }: Props) {
  const { c } = useTheme();
  const ready = useRootNavigationState()?.key !== undefined;
  return (
    <View style={[styles.page, { backgroundColor: c['bg.page'] }]}>
      <Text variant="display.1" style={styles.centred}>
        {title}
      </Text>
      <Text color={c['text.muted']} style={styles.centred}>
        This screen isn’t there yet.
      </Text>
      {ready && (
        <Pressable
          accessibilityRole="button"
          onPress={() => (router.canGoBack() ? router.back() : router.navigate('/_sitemap'))}
          style={[styles.button, { backgroundColor: c.ink }]}
        >
          <Text variant="label" color={c['ink.on']}>
            {router.canGoBack() ? 'Back' : 'All screens'}
          </Text>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 32 },
  centred: { textAlign: 'center' },
  button: { marginTop: 12, minHeight: 48, justifyContent: 'center', paddingHorizontal: 28, borderRadius: 24 },
});
