/*
 * Reads and asks for permissions on the phone, and brings the answers of three sources into one
 * shape, `Access`. Location goes to expo-location, notifications to the notification library, and
 * the rest to Android's own calls. Reading and asking branch in the same order, so a permission
 * that needs a branch in one needs it in the other.
 */
import * as Location from 'expo-location';
import { PermissionsAndroid } from 'react-native';
import type { Access } from './access.types';
import { device } from './device';
import type { Permission, Permissions } from './permissions.types';
import { library as notifications } from '../background/notificationLibrary';

type Answer = { granted: boolean; canAskAgain: boolean };
const accessOf = ({ granted, canAskAgain }: Answer): Access => ({ granted, mayAsk: canAskAgain });
/**
 * Approximate location leaves `granted` as it is and only adds `isRough`; for other answers the
 * key is absent.
 */
const placeAccessOf = (answer: Location.LocationPermissionResponse): Access => ({
  ...accessOf(answer),
  ...(answer.android?.accuracy === 'coarse' && { isRough: true }),
});

/** Permissions that Android's own calls read and ask for. */
const runtime = {
  microphone: PermissionsAndroid.PERMISSIONS.RECORD_AUDIO,
  camera: PermissionsAndroid.PERMISSIONS.CAMERA,
  bluetooth: PermissionsAndroid.PERMISSIONS.BLUETOOTH_CONNECT,
};

/** Before Android 12 an app may use Bluetooth headsets without asking. */
const isFree = (permission: Permission) => permission === 'bluetooth' && (device.apiLevel ?? 31) < 31;

export const permissions: Permissions = {
  async read(permission) {
    // Comes first because BLUETOOTH_CONNECT exists only from level 31: level 30 is answered here,
    // while an unknown level counts as 31 and goes on to Android.
    if (isFree(permission)) return { granted: true, mayAsk: true };
    if (permission === 'location') return placeAccessOf(await Location.getForegroundPermissionsAsync());
    if (permission === 'backgroundLocation') return accessOf(await Location.getBackgroundPermissionsAsync());
    if (permission === 'notifications') return accessOf(await notifications().getPermissionsAsync());
    return { granted: await PermissionsAndroid.check(runtime[permission]), mayAsk: true };
  },
  async ask(permission) {
    if (isFree(permission)) return { granted: true, mayAsk: true };
    if (permission === 'location') return placeAccessOf(await Location.requestForegroundPermissionsAsync());
    if (permission === 'backgroundLocation') return accessOf(await Location.requestBackgroundPermissionsAsync());
    if (permission === 'notifications') return accessOf(await notifications().requestPermissionsAsync());
    const answer = await PermissionsAndroid.request(runtime[permission]);
    // A plain "denied" gives `mayAsk: true`; only "never_ask_again" rules out another question.
    return { granted: answer === 'granted', mayAsk: answer !== 'never_ask_again' };
  },
};
