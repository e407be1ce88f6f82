import { Vibration as Phone } from 'react-native';
import type { Vibration } from './vibration.types';

export const vibration: Vibration = {
  start: (pattern, repeat = false) => Phone.vibrate(typeof pattern === 'number' ? pattern : [...pattern], repeat),
  stop: () => Phone.cancel(),
};
