import { report } from '@/backend/client/report';
import { dropCached } from '@/backend/media/videoCache';
import { PHOTO_LONG_SIDE } from '@/backend/models/momentLimits';
import { images } from '@/platform/pictures/images';
import type { ImageFormat, StoredImage } from '@/platform/pictures/images.types';
import { picker } from '@/platform/pictures/picker';
import type { Picked, PickedMedia } from '@/platform/pictures/picker.types';
import { from0To1 } from '@/within';

type NoPhoto = { cancelled: true } | { denied: true };
/** A new JPEG file, with its size unless the user cut it to a shape. */
export type PhotoPick = { uri: string } | StoredImage | NoPhoto;

const SHAPES = { square: [1, 1], wide: [16, 9] } as const;
const JPEG: ImageFormat = { type: 'jpeg', quality: 0.8 };
/** Enough for a face that fills the screen. Everybody who sees somebody loads theirs. */
const FACE_SIDE = 1_080;

/** Lets the user pick one photo, and cut it when a shape is asked for. Never fails. */
export async function pickFromLibrary(shape: keyof typeof SHAPES | 'whole' = 'whole'): Promise<PhotoPick> {
  if (shape === 'whole') return pickWholePhoto();
  const choose = () => picker.fromLibrary({ kinds: ['photo'], crop: SHAPES[shape] });
  const renew = (photo: PickedMedia) =>
    shape === 'square' ? cleaned(photo, FACE_SIDE) : images.edit(photo.uri, [], JPEG);
  return pickedBy(choose, 'photo.library', async (photo) => ({ uri: (await renew(photo)).uri }));
}

/** Lets the user pick one photo as it is. Never fails. */
export const pickWholePhoto = (): Promise<StoredImage | NoPhoto> =>
  pickedBy(
    () => picker.fromLibrary({ kinds: ['photo'] }),
    'photo.whole',
    (photo) => cleaned(photo),
  );

/** A moment is cut to its shape later, on its own screen. */
export const pickMomentPhoto = pickWholePhoto;

/** Lets the user take a photo. Never fails. */
export const takePhoto = (): Promise<StoredImage | NoPhoto> =>
  pickedBy(
    () => picker.fromCamera({ kind: 'photo' }),
    'photo.camera',
    (photo) => cleaned(photo),
  );

async function pickedBy<Photo>(
  choose: () => Promise<Picked<PickedMedia>>,
  where: string,
  renew: (photo: PickedMedia) => Promise<Photo>,
): Promise<Photo | NoPhoto> {
  try {
    const picked = await choose();
    if (picked.status === 'denied') return { denied: true };
    const [photo] = picked.status === 'picked' ? picked.items : [];
    return photo ? await renew(photo).finally(() => dropCached(photo.uri)) : { cancelled: true };
  } catch (error) {
    report(error, where);
    return { cancelled: true };
  }
}

async function cleaned({ uri, width, height }: PickedMedia, longSide?: number): Promise<StoredImage> {
  const size = width && height ? { width, height } : await images.size(uri);
  return cleanMomentPhoto(uri, size.width, size.height, longSide);
}

/** Writes a photo anew as a JPEG of moderate size, which leaves behind where and when it was taken. */
export function cleanMomentPhoto(
  uri: string,
  width: number,
  height: number,
  longSide = PHOTO_LONG_SIDE,
): Promise<StoredImage> {
  const isLarge = Math.max(width, height) > longSide;
  const resize = width >= height ? { width: longSide } : { height: longSide };
  return images.edit(uri, isLarge ? [{ resize }] : [], JPEG);
}

type Rectangle = { x: number; y: number; width: number; height: number };

/** Cuts a photo to a rectangle that is given in fractions of its sides. */
export function cropMomentPhoto(photo: StoredImage, part: Rectangle): Promise<StoredImage> {
  const [x, width] = cut(part.x, part.width, photo.width);
  const [y, height] = cut(part.y, part.height, photo.height);
  return images.edit(photo.uri, [{ crop: { x, y, width, height, of: photo.width } }], JPEG);
}

/** Where a piece of a side begins and how long it is, in whole pixels. */
function cut(from: number, length: number, side: number): [number, number] {
  const pixels = (fraction: number) => Math.round(from0To1(fraction) * side);
  const start = Math.min(pixels(from), side - 1);
  return [start, Math.max(1, Math.min(pixels(length), side - start))];
}
