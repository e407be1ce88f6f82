import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import type { KeepAwake } from './keepAwake.types';

let holds = 0;

export const keepAwake: KeepAwake = () => {
  const tag = `hold-${++holds}`; // the phone lets the screen turn off when it holds no tag
  const taken = activateKeepAwakeAsync(tag);
  return () => void taken.then(() => deactivateKeepAwake(tag)).catch(() => {}); // it goes with the app's window
};
