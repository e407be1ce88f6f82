/*
 * Replaces itself with the place that homeOf finds for the user's journey, and shows an empty page
 * until there is one, or ProfileError if the profile failed.
 */
import { type Href, useFocusEffect, useRouter } from 'expo-router';
import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { homeOf } from '@/account/journey';
import { useJourney } from '@/account/JourneyContext';
import { useTheme } from '@/design/theme/ThemeContext';
import { ProfileError } from './ProfileError';

/** Sends everybody on to where they belong, once that is known. */
export function StartScreen() {
  const router = useRouter();
  const { c } = useTheme();
  const { journey } = useJourney();
  const home = homeOf(journey);
  // Runs on focus, and again if home changes meanwhile. Replacing keeps this screen out of the way
  // back.
  useFocusEffect(
    useCallback(() => {
      if (home) router.replace(home as Href);
    }, [home, router]),
  );
  if (journey.kind === 'profile-error') return <ProfileError />;
  return <View style={[styles.page, { backgroundColor: c['bg.page'] }]} />;
}

const styles = StyleSheet.create({ page: { flex: 1 } });
