import { wordsIn } from './columns';

/** Where a room's file is stored. The backend lets people write only under their own id. */
export function mediaPathFor(roomId: string, userId: string, localId: string, extension: string): string {
  return `${roomId}/${userId}/${localId}.${extension.replaceAll(/[^a-z\d]/gi, '').toLowerCase() || 'bin'}`;
}

/** Whether an upload failed because the file is there already, which is as good as a success. */
export function isAlreadyUploaded(failure: unknown): boolean {
  const { statusCode, status, message, error }: Partial<Record<string, unknown>> = Object(failure);
  if (wordsIn(statusCode ?? status) === '409') return true;
  return /already exists|duplicate/i.test(`${wordsIn(message)} ${wordsIn(error)}`);
}
