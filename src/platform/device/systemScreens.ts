/*
 * Opens system screens through React Native and expo-intent-launcher; a failure is swallowed for
 * the settings page but reaches the caller of `open`.
 */
import { startActivityAsync } from 'expo-intent-launcher';
import { Linking } from 'react-native';
import type { SystemScreens } from './systemScreens.types';

export const systemScreens: SystemScreens = {
  openAppSettings: () => void Linking.openSettings().catch(() => {}),
  open: async ({ action, ...parameters }) => void (await startActivityAsync(action, parameters)),
};
