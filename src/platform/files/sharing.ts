/*
 * Opens the phone's share sheet, through React Native for text and expo-sharing for files. The
 * latter is loaded only when a file is shared.
 */
import { Share } from 'react-native';
import { fileAddress } from './fileAddress';
import type { Sharing } from './sharing.types';

export const sharing: Sharing = {
  text: async (text) => void (await Share.share({ message: text })),
  async file(file, { type, title } = {}) {
    const { isAvailableAsync, shareAsync } = await import('expo-sharing');
    if (!(await isAvailableAsync())) return false;
    await shareAsync(fileAddress(file), { mimeType: type, dialogTitle: title });
    return true;
  },
};
