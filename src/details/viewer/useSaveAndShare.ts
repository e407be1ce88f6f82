/*
 * Fetches a local copy of an item and then either saves it to the gallery or opens the share
 * sheet. A ref lets one action through at a time, while the state beside it drives the busy button
 * and the error text. Each new action clears the last error first.
 */
import { useRef, useState } from 'react';
import { report } from '@/backend/client/report';
import { AttachRefused } from '@/backend/models/attachments';
import type { ViewerItem } from '@/conversation/attach/viewerHandoff';
import { localCopy, saveToGallery, shareLocal } from '@/rooms/files/receivedFiles';

type Kind = 'save' | 'share';

const FAILED: Record<Kind, string> = {
  save: "That wasn't saved. Try again.",
  share: "That couldn't be shared. Try again.",
};

const MIME = { photo: 'image/jpeg', video: 'video/mp4' };

/** Takes a photo or a video along, one thing at a time. `onSaved` hears what to say about it. */
export function useSaveAndShare(onSaved: (message: string) => void) {
  const [running, setRunning] = useState<Kind | null>(null);
  const [error, setError] = useState<string | null>(null);
  // Taps within one render would both still read `running` as null, whereas a ref changes at once.
  const isRunning = useRef(false);

  async function act(kind: Kind, { id, kind: what, path }: ViewerItem) {
    if (isRunning.current) return;
    isRunning.current = true;
    setRunning(kind);
    setError(null);
    try {
      const ending = what === 'video' ? 'mp4' : path.slice(path.lastIndexOf('.') + 1);
      // A photo with the id "abcdef123456" and the path "x/y.png" becomes "photo-abcdef12.png".
      const copy = await localCopy({ id, path, name: `${what}-${id.slice(0, 8)}.${ending}` });
      if (kind === 'share') await shareLocal(copy, MIME[what]);
      else {
        await saveToGallery(copy);
        onSaved(what === 'photo' ? 'Photo saved to your phone' : 'Video saved to your phone');
      }
    } catch (failure) {
      const isRefused = failure instanceof AttachRefused;
      // A refusal brings its own words for the user and isn't reported, and anything else is
      // reported and shown as the general line.
      if (!isRefused) report(failure, `viewer.${kind}`);
      setError(isRefused ? failure.message : FAILED[kind]);
    } finally {
      // Runs after success and failure alike, or one failed save would block all later ones.
      isRunning.current = false;
      setRunning(null);
    }
  }

  return { running, error, act, clearError: () => setError(null) };
}
