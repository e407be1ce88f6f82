/*
 * Collects what Expo tells of the phone and the installed app, read once on import as plain
 * values, not calls.
 */
import * as Application from 'expo-application';
import * as Phone from 'expo-device';
import type { Device } from './device.types';

export const device: Device = {
  manufacturer: Phone.manufacturer,
  brand: Phone.brand,
  model: Phone.modelName,
  androidVersion: Phone.osVersion,
  apiLevel: Phone.platformApiLevel,
  isPhysical: Phone.isDevice,
  installedVersion: Application.nativeApplicationVersion,
};
