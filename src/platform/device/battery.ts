import * as Phone from 'expo-battery';
import type { Battery } from './battery.types';

export const battery: Battery = {
  async level() {
    const level = await Phone.getBatteryLevelAsync();
    return level >= 0 ? level : null;
  },
  isSaving: Phone.isLowPowerModeEnabledAsync,
  /** The phone's event for the level comes only when the battery runs low or recovers; this one with every reading. */
  onLevel(listener) {
    let known: number | null | undefined;
    let isReleased = false;
    async function look() {
      const level = await battery.level().catch(() => null);
      const hasChanged = known !== undefined && level !== known;
      known = level;
      if (hasChanged && !isReleased) listener();
    }
    void look();
    const subscription = Phone.addBatteryStateListener(() => void look());
    return () => {
      isReleased = true;
      subscription.remove();
    };
  },
  onSaving(listener) {
    const subscription = Phone.addLowPowerModeListener(({ lowPowerMode }) => listener(lowPowerMode));
    return () => subscription.remove();
  },
};
