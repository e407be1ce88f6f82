/*
 * Turns what the platform's picker gives into attachments that a chat can send. Gallery and camera
 * go through `mediaPick`, documents through `pickDocuments`, and both end in `sendable`, which
 * prepares one item after the other. Preparing gives either an attachment or a sentence that says
 * why not, and the type of the result tells the two apart. A picker that fails is reported and
 * then looks like a cancelled pick.
 */
import { report } from '@/backend/client/report';
import { cleanMomentPhoto } from '@/backend/media/photoPicking';
import { dropCached } from '@/backend/media/videoCache';
import {
  ATTACH_REFUSED,
  CHAT_PICK_LIMIT,
  CHAT_VIDEO_MAX_MS,
  sizeRefusal,
  videoLengthRefusal,
} from '@/backend/models/attachments';
import { safeFileName } from '@/backend/models/fileNames';
import { normaliseMime, routeDocument } from '@/backend/models/fileTypes';
import { images } from '@/platform/pictures/images';
import { picker } from '@/platform/pictures/picker';
import type { Picked, PickedDocument, PickedMedia } from '@/platform/pictures/picker.types';
import { sizeOnDisk } from '../files/attachments';
import type { PickedAttachment } from './pickedAttachment';

type Sendable = {
  items: PickedAttachment[];
  /** Why the others can't be sent, each sentence once. */
  refused: string[];
};

/** What became of one pick. */
export type AttachPick = Sendable | { cancelled: true } | { denied: 'photos' | 'camera' };

export const pickFromGallery = (): Promise<AttachPick> =>
  mediaPick('photos', 'chat.attach.gallery', () =>
    picker.fromLibrary({ kinds: ['photo', 'video'], limit: CHAT_PICK_LIMIT }),
  );

/**
 * The limit is kept in milliseconds and the picker takes seconds: 420 000 would become 420.
 */
export const takeWithCamera = (kind: 'photo' | 'video'): Promise<AttachPick> =>
  mediaPick('camera', 'chat.attach.camera', () => picker.fromCamera({ kind, maxSeconds: CHAT_VIDEO_MAX_MS / 1000 }));

/**
 * The picker's "denied" doesn't say what was denied, so `access` is handed back for the caller to
 * choose its sentence by.
 */
async function mediaPick(
  access: 'photos' | 'camera',
  where: string,
  choose: () => Promise<Picked<PickedMedia>>,
): Promise<AttachPick> {
  try {
    const picked = await choose();
    if (picked.status === 'denied') return { denied: access };
    // The `await` keeps a failure while preparing inside this `try`; without it the caller would
    // get the rejection.
    return picked.status === 'picked' ? await sendableMedia(picked.items) : { cancelled: true };
  } catch (error) {
    report(error, where);
    return { cancelled: true };
  }
}

export async function pickDocuments(): Promise<AttachPick> {
  try {
    const picked = await picker.documents();
    return picked.status === 'picked' ? await sendable(picked.items, fromDocument) : { cancelled: true };
  } catch (error) {
    report(error, 'chat.attach.document');
    return { cancelled: true };
  }
}

export const sendableMedia = (picked: readonly PickedMedia[]): Promise<Sendable> => sendable(picked, fromMedia);

/** Takes them one after the other: several large photos at once would fill a phone's memory. */
async function sendable<Item>(
  picked: readonly Item[],
  prepare: (item: Item) => Promise<PickedAttachment | string>,
): Promise<Sendable> {
  const items: PickedAttachment[] = [];
  // A set keeps each sentence once, in the order in which they first came up.
  const refused = new Set<string>();
  // Cuts before anything is checked, so a refused item uses up a place. Documents are picked
  // without a limit, which makes this the one that holds for them.
  for (const one of picked.slice(0, CHAT_PICK_LIMIT)) {
    const prepared = await prepare(one);
    if (typeof prepared === 'string') refused.add(prepared);
    else items.push(prepared);
  }
  return { items, refused: [...refused] };
}

async function fromMedia({ kind, durationMs, ...media }: PickedMedia): Promise<PickedAttachment | string> {
  if (kind === 'photo') return fromPhoto(media, 'chat.attach.photo');
  const refusal = videoLengthRefusal(durationMs);
  // Only a refused film is dropped: an accepted one is sent from this very address.
  if (refusal) await dropCached(media.uri);
  // A length that is missing or 0 is left out.
  return refusal ?? { kind, uri: media.uri, ...(durationMs && { durationMs }) };
}

async function fromPhoto(photo: Omit<PickedMedia, 'kind'>, where: string): Promise<PickedAttachment | string> {
  try {
    const { width, height } = photo;
    // Both sides must be known and above 0, or the size is read from the picture itself.
    const size = width && height ? { width, height } : await images.size(photo.uri);
    // The cleaned picture has its own address, so the source can go whether this succeeds or
    // fails.
    const { uri } = await cleanMomentPhoto(photo.uri, size.width, size.height);
    return { kind: 'photo', uri };
  } catch (error) {
    report(error, where);
    return ATTACH_REFUSED.photoUnreadable;
  } finally {
    await dropCached(photo.uri); // the picker's own copy, which no one needs now
  }
}

async function fromDocument({ uri, ...document }: PickedDocument): Promise<PickedAttachment | string> {
  const name = safeFileName(document.name);
  const mime = normaliseMime(document.type, name);
  const told = document.size ?? 0;
  // A size that is missing, 0 or negative, such as -1, counts as not told, and the disk is asked.
  const size = told > 0 ? told : await sizeOnDisk(uri);
  const kind = routeDocument(mime);
  // Photos and films leave before `sizeRefusal`, so the limit for files doesn't apply to them. An
  // empty one goes on and is refused below.
  if (size && kind === 'photo') return fromPhoto({ uri }, 'chat.attach.documentPhoto');
  if (size && kind === 'video') return { kind, uri };
  const refusal = size ? sizeRefusal(size) : ATTACH_REFUSED.empty;
  if (!refusal && size) return { kind: 'file', uri, name, size, mime };
  await dropCached(uri);
  return refusal ?? ATTACH_REFUSED.empty;
}
