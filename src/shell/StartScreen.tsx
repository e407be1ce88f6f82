import { type Href, Redirect, useIsFocused } from 'expo-router';
import { homeOf } from '@/account/journey';
import { useJourney } from '@/account/JourneyContext';

export function StartScreen() {
  const home = homeOf(useJourney().journey);
  return useIsFocused() && home ? <Redirect href={home as Href} /> : null;
}
