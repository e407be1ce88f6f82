/*
 * Counts React Native's 'active' state alone as in front. A step from 'inactive' to 'background'
 * tells the listener `false` twice.
 */
import { AppState } from 'react-native';
import type { Foreground } from './foreground.types';

export const isInFront: Foreground['isInFront'] = () => AppState.currentState === 'active';

export const onFrontChange: Foreground['onFrontChange'] = (listener) => {
  const subscription = AppState.addEventListener('change', (state) => listener(state === 'active'));
  return () => subscription.remove();
};
