import { BackHandler } from 'react-native';
import type { OnHardwareBack, OnUnkeptBack } from './hardwareBack.types';

export const onHardwareBack: OnHardwareBack = (listener) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => subscription.remove();
};

/** On a phone the navigation itself goes back. */
export const onUnkeptBack: OnUnkeptBack = () => () => {};
