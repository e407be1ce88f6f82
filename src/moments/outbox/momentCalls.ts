/*
 * Links the moments' queue to this phone's storage and files and to the backend. An upload goes to
 * the background service where that can take the file, and otherwise runs within the app; both
 * ways report through `change`, which writes into the queued item. The item's localId runs through
 * the steps: it names the kept file, is part of a transfer's job id and becomes the id of the
 * posted moment.
 */
import { adoptsUntagged } from '@/backend/data/owner';
import { dropCached } from '@/backend/media/videoCache';
import { canHandOff, jobIdFor, newPart } from '@/backend/models/uploadPart';
import { files } from '@/platform/files/files';
import { storage } from '@/platform/kept/storage';
import { isBackgroundUploadAvailable, transfer } from '@/rooms/files/backgroundUploads';
import { dropFile, keepFile } from '@/rooms/files/outboxFiles';
import { checkMomentFile, removeMomentFile, uploadMomentFile } from '../momentFiles';
import { listSparks, postMoment, postSpark } from '../momentsData';
import type { MomentOutboxItem } from './momentOutboxItem';
import type { OutboxCalls } from './momentOutbox';
import { prepareMomentVideo } from './momentVideo';
import { restore } from './outboxRules';
import type { Uploading } from './sendMoment';

const KEY = 'velmora.outbox.moments';

/** The moments' queue on this phone and its backend. */
export const momentCalls: OutboxCalls = {
  async load(owner) {
    const stored = await storage.read(KEY);
    return restore(parsed(stored), owner, Date.now(), adoptsUntagged());
  },
  // An empty queue removes the key; the next load then finds null, which `parsed` turns into an
  // empty list.
  save: (items) => (items.length > 0 ? storage.write(KEY, JSON.stringify(items)) : storage.remove(KEY)),
  exists: async (uri) => (await files.size(uri)) !== null,
  keep: (uri, { localId, kind }) => keepFile(uri, `moment-${localId}`, kind === 'photo' ? 'jpg' : 'mp4', 'copy'),
  async drop(uri) {
    await dropFile(uri);
    await dropCached(uri);
  },
  compress: prepareMomentVideo,
  // Sent within the app, an item gets its length together with `uploadedAt`, once the upload is
  // done.
  async upload(item, path, handlers) {
    const { kind, uri = '' } = item;
    if (canHandOff(uri) && isBackgroundUploadAvailable()) return handOff(item, uri, path, handlers);
    const durationMs = await uploadMomentFile({ kind, uri, path });
    void handlers.change({ durationMs, uploadedAt: Date.now() });
  },
  // Text, or an item without a path, goes through `postSpark`, with the caption as its body.
  async post({ localId: id, roomId, kind, caption, recipients, look, ...item }, path) {
    if (kind === 'text' || !path) {
      await postSpark(roomId, caption, recipients, look, id);
      return;
    }
    const { captionAt, durationMs = null } = item;
    await postMoment({
      id,
      constellationId: roomId,
      kind,
      caption,
      mediaPath: path,
      durationMs,
      recipients,
      captionAt,
      look,
    });
  },
  isUp: async (localId) => (await listSparks()).some(({ id }) => id === localId),
  removeUpload: removeMomentFile,
};

/** Lets the phone's own service upload the file, which goes on when the app is closed. */
async function handOff(item: MomentOutboxItem, uri: string, path: string, { change, progress }: Uploading) {
  const { localId, kind } = item;
  const durationMs = await checkMomentFile({ kind, uri });
  // An interrupted transfer is taken up again under its old job id. A new one has the time in base
  // 36 added, so that a later job for the same moment gets another id.
  const part =
    item.transfer ??
    newPart({
      jobId: jobIdFor('moment', `${localId}-${Date.now().toString(36)}`),
      bucket: 'moments',
      path,
      fileUri: uri,
      contentType: kind === 'photo' ? 'image/jpeg' : 'video/mp4',
    });
  void change({ durationMs, transfer: part });
  const done = await transfer(part, { onProgress: progress, onPatch: (next) => void change({ transfer: next }) });
  // An undefined `transfer` is left out by JSON.stringify, so the stored item no longer names the
  // finished job.
  void change({ uploadedAt: done.uploadedAt ?? Date.now(), transfer: undefined });
}

function parsed(stored: string | null): unknown {
  try {
    return JSON.parse(stored ?? '[]');
  } catch {
    return [];
  }
}
