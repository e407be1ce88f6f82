import { looseText } from './fields';

/** Where a room's file is stored. The backend lets people write only under their own id. */
export function mediaPathFor(roomId: string, userId: string, localId: string, extension: string): string {
  return `${roomId}/${userId}/${localId}.${extension.replaceAll(/[^a-z\d]/gi, '').toLowerCase() || 'bin'}`;
}

/** Where the small picture of a chat's photo or video lies. */
export const thumbPathFor = (path: string): string => `${path}.thumb.jpg`;

/** Where a moment's file lies in the bucket "moments". */
export const momentPath = (roomId: string, userId: string, localId: string, kind: 'photo' | 'video'): string =>
  `${roomId}/${userId}/${localId}.${kind === 'photo' ? 'jpg' : 'mp4'}`;

/** Whether an upload failed because the file is there already, which is as good as a success. */
export function isAlreadyUploaded(failure: unknown): boolean {
  const { statusCode, status, message, error }: Partial<Record<string, unknown>> = Object(failure);
  if (looseText(statusCode ?? status) === '409') return true;
  return /already exists|duplicate/i.test(`${looseText(message)} ${looseText(error)}`);
}
