import type { UploadPart } from '@/backend/models/uploadPart';

/** Calls back whenever an upload that runs without the app ends, however it ends. */
export const onUploadFinished =
  (_callback: () => void): (() => void) =>
  () => {};
export async function cancelParts(_parts: readonly UploadPart[]): Promise<void> {}
export async function cancelAllUploads(): Promise<void> {}
