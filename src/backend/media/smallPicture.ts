import { report } from '@/backend/client/report';
import { thumbPathFor } from '@/backend/models/mediaPath';
import { files } from '@/platform/files/files';
import { images } from '@/platform/pictures/images';
import { storeOnce } from './storedFiles';
import { dropCached } from './videoCache';

/** The largest box in which a chat shows a photo, on a screen with three pixels a point. */
const BOX = { width: 720, height: 960 };
/** A photo that is hardly larger serves by itself. */
const WORTH_IT = 0.8;

/**
 * Stores a small picture of a photo beside it, for a chat to show. Answers where it lies; null when the photo goes
 * without one, for it is small or something failed. Never fails.
 */
export async function storeSmallPicture(path: string, photo: string): Promise<string | null> {
  try {
    const { width, height } = await images.size(photo);
    const [across, down] = [BOX.width / width, BOX.height / height];
    if (Math.min(across, down) > WORTH_IT) return null;
    const resize = across < down ? { width: BOX.width } : { height: BOX.height };
    const { uri } = await images.edit(photo, [{ resize }], { type: 'jpeg', quality: 0.8 });
    try {
      await storeOnce('media', thumbPathFor(path), await files.readBytes(uri), 'image/jpeg');
    } finally {
      await dropCached(uri);
    }
    return thumbPathFor(path);
  } catch (error) {
    report(error, 'chat.photo.small');
    return null;
  }
}
