import { File, Paths } from 'expo-file-system';
import type { CrashStore } from './crashStore.types';

/** A file of its own: the store of texts can't be read at once while it still opens. */
const file = () => new File(Paths.document, 'velmora-crashes.json');

export const crashStore: CrashStore = {
  read: () => (file().exists ? file().textSync() : null),
  write: (text) => file().write(text),
};
