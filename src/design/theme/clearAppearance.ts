import { report, reported } from '@/backend/client/report';
import { storage } from '@/platform/kept/storage';
import { APPEARANCE_KEY, parseAppearance } from './appearance';
import { forgetHeaderPhoto } from './headerPhotoFiles';
import { resetAppearances } from './heldAppearance';

/** Forgets how the app looked for this user, on the phone and on the screen. Never fails. */
export async function clearAppearance(): Promise<void> {
  const text = await storage.read(APPEARANCE_KEY).catch((error: unknown) => {
    report(error, 'appearance.clear.read');
    return null;
  });
  const removed = storage.remove(APPEARANCE_KEY);
  // At once: until then an edit, or a read that ends now, would write the old appearance behind the removal.
  resetAppearances();
  await removed.catch(reported('appearance.clear'));
  await forgetHeaderPhoto(parseAppearance(text).headerPhoto);
}
