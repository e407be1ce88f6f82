import { files } from '@/platform/files/files';

/** Received files, each message's in a folder of its own. */
export const receivedFolder = (): string => `${files.cache}chat-files/`;
