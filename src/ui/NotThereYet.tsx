import { router, useRootNavigationState } from 'expo-router';
import { Pressable, StyleSheet, Text, View, useColorScheme } from 'react-native';

type Props = { title: string };

/** Stands where a screen is still to be built, and leads back to what there is. */
export function NotThereYet({ title }: Props) {
  const ink = useColorScheme() === 'dark' ? dark : light;
  const ready = useRootNavigationState()?.key !== undefined;
  return (
    <View style={[styles.page, { backgroundColor: ink.page }]}>
      <Text accessibilityRole="header" style={[styles.title, { color: ink.text }]}>
        {title}
      </Text>
      <Text style={[styles.line, { color: ink.quiet }]}>This screen isn’t there yet.</Text>
      {ready && (
        <Pressable
          accessibilityRole="button"
          onPress={() => (router.canGoBack() ? router.back() : router.navigate('/_sitemap'))}
          style={[styles.button, { backgroundColor: ink.text }]}
        >
          <Text style={[styles.label, { color: ink.page }]}>{router.canGoBack() ? 'Back' : 'All screens'}</Text>
        </Pressable>
      )}
    </View>
  );
}

const light = { page: '#FAF9F6', text: '#2A1F29', quiet: '#6B5F6A' };
const dark = { page: '#171217', text: '#FAF9F6', quiet: '#B5A9B4' };

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 32 },
  title: { fontSize: 22, fontWeight: '500', textAlign: 'center' },
  line: { fontSize: 15, lineHeight: 22, textAlign: 'center' },
  button: { marginTop: 12, minHeight: 48, justifyContent: 'center', paddingHorizontal: 28, borderRadius: 24 },
  label: { fontSize: 16, fontWeight: '500' },
});
