import { reported } from '@/backend/client/report';
import { findBackgroundUpload } from '@/platform/files/backgroundUpload';

export { dropAllFiles } from './files/outboxFiles';

/** Ends every upload that runs without the app. */
export async function cancelAllUploads(): Promise<void> {
  await findBackgroundUpload()?.cancelAll().catch(reported('upload.cancelAll'));
}

/** Empties the store of messages on this phone. */
export const wipeLocalCache = async (): Promise<void> => (await import('./cache/messageCache')).wipeLocalCache();
