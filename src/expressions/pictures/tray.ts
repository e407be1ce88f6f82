import { ask, BackendError } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { removeFiles } from '@/backend/media/storedFiles';
import type { Row } from '@/backend/models/rows';
import { files } from '@/platform/files/files';
import { images } from '@/platform/pictures/images';
import { uuid } from '@/platform/kept/random';
import type { StickerShape } from '../expression';
import { checkSticker, squareCrop, STICKER_SIDE, stickerLabel, StickerRefused } from './stickerImage';
import { storeSticker, writeRow } from './storedRow';

const MOST = 120;
const QUALITIES = [0.82, 0.7, 0.58, 0.46, 0.34];
const COLUMNS = 'id, path, shape, label, created_at';

/** A sticker that the user made from a photo. Nobody else sees it until it is sent. */
export type TrayItem = {
  id: string;
  path: string;
  shape: StickerShape;
  label: string | null;
  createdAt: string;
};

type Picture = {
  uri: string;
  shape: StickerShape;
  label: string;
  /** In pixels, when they are known. */
  width?: number;
  height?: number;
  /** Where the square is cut from the longer side, from 0 to 1. */
  along?: number;
};

/** The user's stickers, newest first. */
export async function listTray(): Promise<TrayItem[]> {
  const rows = await ask(
    supabase.from('sticker_tray').select(COLUMNS).order('created_at', { ascending: false }).limit(MOST),
  );
  return rows.map(toItem);
}

/** Makes a sticker from a photo and keeps it. */
export async function addToTray(picture: Picture): Promise<TrayItem> {
  const userId = await myUserId();
  const bytes = await drawSticker(picture);
  const id = uuid();
  const file = { bucket: 'stickers', path: `${userId}/${id}.webp` } as const;
  await storeSticker(file, bytes);
  const row = { id, shape: picture.shape, label: stickerLabel(picture.label), bytes: bytes.length };
  const stored = await writeRow({
    insert: () => ask(supabase.from('sticker_tray').insert(row).select(COLUMNS).single()),
    find: () => ask(supabase.from('sticker_tray').select(COLUMNS).eq('id', id).maybeSingle()),
    file,
  }).catch((error: unknown) => {
    throw error instanceof BackendError && error.code === '42501' ? new StickerRefused('full') : error;
  });
  return toItem(stored);
}

/** Removes a sticker. Those that were sent stay: each has a picture of its own. */
export async function removeFromTray({ id, path }: TrayItem): Promise<void> {
  await removeFiles('stickers', [path]);
  await ask(supabase.from('sticker_tray').delete().eq('id', id));
}

/** The photo as a small square picture, in the best quality that fits. */
async function drawSticker({ uri, width, height, along }: Picture): Promise<Uint8Array> {
  const size = width && height ? { width, height } : await images.size(uri);
  const steps = [
    { crop: { ...squareCrop(size.width, size.height, along), of: size.width } },
    { resize: { width: STICKER_SIDE, height: STICKER_SIDE } },
  ];
  for (const quality of QUALITIES) {
    const drawn = await images.edit(uri, steps, { type: 'webp', quality });
    const bytes = await files.readBytes(drawn.uri);
    await files.remove(drawn.uri);
    try {
      checkSticker(bytes.length, drawn.width, drawn.height);
      return bytes;
    } catch (error) {
      if (!(error instanceof StickerRefused) || error.why !== 'too_large') throw error;
    }
  }
  throw new StickerRefused('too_large');
}

const toItem = ({
  created_at,
  ...item
}: Pick<Row<'sticker_tray'>, 'id' | 'path' | 'shape' | 'label' | 'created_at'>) => ({
  ...item,
  createdAt: created_at,
});
