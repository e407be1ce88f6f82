/*
 * Shows the phone's own alerts and wraps each in a promise that resolves when the user has
 * answered or dismissed it.
 */
import { Alert } from 'react-native';
import type { Dialogs } from './dialogs.types';

export const dialogs: Dialogs = {
  // Android can close an alert without a button; `onDismiss` makes that a no, or the promise would
  // stay open.
  confirm: ({ title, message, action, destructive, cancel = 'Cancel' }) =>
    new Promise((resolve) =>
      Alert.alert(
        title,
        message,
        [
          { text: cancel, style: 'cancel', onPress: () => resolve(false) },
          { text: action, style: destructive ? 'destructive' : 'default', onPress: () => resolve(true) },
        ],
        { cancelable: true, onDismiss: () => resolve(false) },
      ),
    ),
  tell: ({ title, message }) =>
    new Promise((resolve) =>
      Alert.alert(title, message, [{ text: 'OK', onPress: () => resolve() }], {
        cancelable: true,
        onDismiss: () => resolve(),
      }),
    ),
};
