import { createOwnedStore } from '@/backend/data/owner';
import { dropFile } from './outboxFiles';

/** On a slow line the picture that everybody sees takes a while to come back. */
const SHOWN_MS = 60_000;

const held = createOwnedStore(() => new Map<string, string>());

/** The phone's own copy of a picture that is being sent or was a moment ago, by its message. */
export const sentPicture = (messageId: string): string | undefined => held.get().get(messageId);

/** Has the chat show this copy until it has loaded the picture that everybody sees. */
export const holdSentPicture = (messageId: string, uri: string): void => void held.get().set(messageId, uri);

/** Deletes the copy once no chat shows it any more. */
export function dropSentPicture(messageId: string, uri: string) {
  const pictures = held.get();
  setTimeout(() => {
    pictures.delete(messageId);
    void dropFile(uri);
  }, SHOWN_MS);
}
