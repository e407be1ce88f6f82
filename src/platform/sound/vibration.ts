/*
 * Hands the milliseconds to React Native's `Vibration`, renamed because the app's own type has
 * that name.
 */
import { Vibration as Phone } from 'react-native';
import type { Vibration } from './vibration.types';

export const vibration: Vibration = { start: (ms) => Phone.vibrate(ms) };
