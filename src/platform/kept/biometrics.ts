/*
 * Asks the phone for a finger or a face and sorts its answer into three outcomes.
 */
import { authenticateAsync, hasHardwareAsync, isEnrolledAsync } from 'expo-local-authentication';
import type { Biometrics } from './biometrics.types';

/**
 * Errors that count as a choice: 'user_fallback' becomes 'cancelled', while one not listed, such
 * as 'lockout', becomes 'failed'.
 */
const choices = ['user_cancel', 'user_fallback', 'app_cancel', 'system_cancel'];

export const biometrics: Biometrics = {
  isReady: async () => (await hasHardwareAsync()) && (await isEnrolledAsync()),
  async confirm({ message, instead }) {
    const answer = await authenticateAsync({
      promptMessage: message,
      cancelLabel: instead,
      disableDeviceFallback: true,
    });
    if (answer.success) return 'confirmed';
    return choices.includes(answer.error) ? 'cancelled' : 'failed';
  },
};
