/*
 * Answers the app's battery questions through expo-battery; each subscription returns the function
 * that ends it.
 */
import * as Phone from 'expo-battery';
import type { Battery } from './battery.types';

export const battery: Battery = {
  async level() {
    const level = await Phone.getBatteryLevelAsync();
    // Expo gives -1 where the level is unknown, which becomes null; 0 stays a level.
    return level >= 0 ? level : null;
  },
  isSaving: Phone.isLowPowerModeEnabledAsync,
  onLevel(listener) {
    const subscription = Phone.addBatteryLevelListener(() => listener());
    return () => subscription.remove();
  },
  onSaving(listener) {
    const subscription = Phone.addLowPowerModeListener(({ lowPowerMode }) => listener(lowPowerMode));
    return () => subscription.remove();
  },
};
