import { removeFiles, storeFile } from '@/backend/media/storedFiles';
import type { Bucket } from '@/backend/media/signedAddresses';

type StickerFile = { bucket: Bucket; path: string };

const drop = ({ bucket, path }: StickerFile) => removeFiles(bucket, [path]).catch(() => {});

/** Stores a sticker's picture under a path that is new. */
export async function storeSticker(file: StickerFile, bytes: Uint8Array): Promise<void> {
  try {
    await storeFile(file.bucket, file.path, bytes, 'image/webp');
  } catch (error) {
    await drop(file); // it may be there, and only the answer was lost
    throw error;
  }
}

type Writing<Row> = {
  insert: () => Promise<Row>;
  /** Looks for the row; null when the backend does not have it. */
  find: () => Promise<Row | null>;
  /** What the row shows. It is stored already. */
  file: StickerFile | null;
};

/**
 * Writes a row, and after a failure looks whether it stands: the answer may have been lost, or a request that the network
 * repeated was refused because the first had arrived. Its file goes only if the row surely isn't there: everybody would
 * see a sticker without a picture.
 */
export async function writeRow<Row>({ insert, find, file }: Writing<Row>): Promise<Row> {
  try {
    return await insert();
  } catch (error) {
    const found = await find().catch(() => Promise.reject(error));
    if (found) return found;
    if (file) await drop(file);
    throw error;
  }
}
