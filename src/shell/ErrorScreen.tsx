/*
 * Tells the user that a screen failed and offers to try again. An UnloadedScreen gets a text about
 * the connection and is not reported; other errors go to report once they are shown. The colours
 * come straight from the palettes by the system's colour scheme, and the retry is left to whoever
 * shows the screen.
 */
import { useEffect } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, useColorScheme, View } from 'react-native';
import { report } from '@/backend/client/report';
import { palettes } from '@/design/tokens/palette';
import { radius, space } from '@/design/tokens/sizes';
import { faceOf } from '@/design/type/face';
import { launchPicture } from '@/platform/pictures/launchPicture';
import { UnloadedScreen } from '@/ui/unloadedScreen';

/**
 * The error is unknown because JavaScript can throw values of any type. In ScreenBoundary, retry
 * draws the children again, or for an UnloadedScreen checks for an update and then restarts.
 */
type Props = { error: unknown; retry: () => void };

/** Stands in for a screen that failed. It asks nothing of the providers around it: they may be what failed. */
export function ErrorScreen({ error, retry }: Props) {
  // No theme context is read, so this works outside a ThemeProvider. A scheme that is null or not
  // set counts as light.
  const c = palettes[useColorScheme() === 'dark' ? 'dark' : 'light'];
  const isUnloaded = error instanceof UnloadedScreen;
  // With the error among the dependencies, drawing again with the same error reports nothing new,
  // while another error is reported in its turn.
  useEffect(() => (isUnloaded ? undefined : report(error, 'screen.boundary')), [error, isUnloaded]);
  useEffect(launchPicture.remove, []); // it would go on covering an app that failed at once
  return (
    <View accessibilityLiveRegion="assertive" style={[styles.page, { backgroundColor: c['bg.page'] }]}>
      <ScrollView contentContainerStyle={styles.content}>
        <Text accessibilityRole="header" style={[styles.title, { color: c['text.primary'] }]}>
          {isUnloaded ? "This screen didn't load." : 'Something went wrong on this screen.'}
        </Text>
        <Text style={[styles.line, { color: c['text.body'] }]}>
          {isUnloaded
            ? 'Check your connection and try again.'
            : 'Nothing you shared has changed. Try again. If it keeps happening, we already know about it.'}
        </Text>
        <Pressable
          onPress={retry}
          accessibilityRole="button"
          accessibilityLabel="Try again"
          style={({ pressed }) => [styles.pill, { backgroundColor: c.ink }, pressed && styles.pressed]}
        >
          <Text style={[styles.label, { color: c['ink.on'] }]}>Try again</Text>
        </Pressable>
      </ScrollView>
    </View>
  );
}

/**
 * flexGrow lets short content fill the page and sit in its middle, while large text can grow past
 * it and scroll. The pill has a minimum height instead of a fixed one for the same reason.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: space[6], padding: space[9] },
  title: { ...faceOf('500'), fontSize: 22, textAlign: 'center' },
  line: { ...faceOf('400'), fontSize: 15, lineHeight: 22, textAlign: 'center' },
  pill: {
    minHeight: 48,
    marginTop: space[6],
    paddingHorizontal: space.gutter,
    paddingVertical: space[5],
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.8 },
  label: { ...faceOf('500'), fontSize: 15, textAlign: 'center' },
});
