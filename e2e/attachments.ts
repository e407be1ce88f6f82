/*
 * Puts the app's file functions on a page as one global object, so that a test can use them
 * without any screens. `pick` makes and keeps four files and answers the items that stand for
 * them; `send` brings one to the backend by either of two ways and answers its message. `printOf`
 * and `printOfReceived` boil the sent and the fetched file down to strings that two pages can
 * compare. Where there is a session, `signIn` comes first.
 */
import { supabase } from '@/backend/client/supabase';
import { setOwner } from '@/backend/data/owner';
import { sendMediaMessage } from '@/backend/media/chatMedia';
import { cleanMomentPhoto } from '@/backend/media/photoPicking';
import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import type { Message } from '@/backend/models/message';
import { startAudioRecording } from '@/platform/sound/audio';
import { files } from '@/platform/files/files';
import { assertDocumentSendable, prepareChatVideo, uploadWithProgress } from '@/rooms/files/attachments';
import { canSendInBackground, insertChatRow, sendHandedOff } from '@/rooms/files/handOff';
import { keepFile } from '@/rooms/files/outboxFiles';
import { localCopy } from '@/rooms/files/receivedFiles';
import { film, seconds } from './film';

async function speak(): Promise<string> {
  const recording = await startAudioRecording();
  await seconds(1);
  return (await recording.stop()) ?? '';
}

/** Tells files apart by what is in them. */
async function print(uri: string): Promise<string> {
  // Joins the 32 bytes of the hash as decimal numbers, since a string passes unchanged from the
  // page to the test.
  const bytes = new Uint8Array(await files.readBytes(uri));
  return new Uint8Array(await crypto.subtle.digest('SHA-256', bytes)).join(' ');
}

/** What chats do with files, for a page without chats. */
const phone = {
  assertDocumentSendable,
  files,
  async signIn(session: { access_token: string; refresh_token: string }) {
    const { data } = await supabase.auth.setSession(session);
    setOwner(data.user?.id ?? null);
  },

  /** One of each kind, ready to be sent. */
  async pick(picture: string): Promise<ChatOutboxItem[]> {
    // Every call draws a new id. The result is spread first below, so that a later field wins: the
    // voice's body '1' replaces the empty one.
    const item = (kind: ChatOutboxItem['kind']) =>
      ({ kind, localId: crypto.randomUUID(), body: '', at: '', state: 'sending' }) as const;
    const photo = await cleanMomentPhoto(picture, 900, 1_200);
    // In a URL a `#` starts the fragment, so code that took this path for one would lose "1.pdf".
    const plan = `${files.cache}Plan #1.pdf`;
    await files.write(plan, new Uint8Array(300_000).fill(7));
    const clip = await prepareChatVideo(await film());
    // The kept names differ, so no file replaces another, and the kinds come in the order that the
    // test expects.
    return [
      { ...item('photo'), uri: await keepFile(photo.uri, 'a', 'jpg') },
      { ...item('voice'), uri: await keepFile(await speak(), 'b', 'm4a'), body: '1', peaks: [1, 2] },
      { ...item('file'), uri: await keepFile(plan, 'c', 'pdf'), name: 'Plan #1.pdf' },
      {
        ...item('video'),
        uri: await keepFile(clip.uri, 'd', 'mp4'),
        thumbUri: await keepFile(clip.thumbUri, 'd-thumb', 'jpg'),
        durationMs: clip.durationMs,
        prepared: true,
      },
    ];
  },

  /** Sends an item by the phone's own service, or else by the app. */
  async send(folder: string, memberId: string, item: ChatOutboxItem, byService: boolean): Promise<Message> {
    const [roomId = ''] = folder.split('/');
    const { localId: id, kind, uri = '', body } = item;
    // Folder "r/u", id "5" and a uri that ends in ".jpg" give "r/u/5.jpg"; the room is the part
    // before the slash.
    const path = `${folder}/${id}.${uri.split('.').at(-1)}`;
    if (byService) {
      // Throws instead of turning to the app's way, which would let the test pass without the
      // service having sent anything.
      if (!canSendInBackground(item)) throw new Error(`The phone can’t send a ${kind}.`);
      return sendHandedOff(roomId, memberId, { ...item, path }, { onParts: () => {} });
    }
    if (kind === 'photo' || kind === 'voice') {
      const row = { id, constellationId: roomId, senderMemberId: memberId, kind, path };
      // An empty body becomes null, as for the photo; the voice's '1' stays.
      return sendMediaMessage({ ...row, uri, body: body || null });
    }
    // Files and films come here. The path has to take the same upload twice, and the row follows
    // last, so that no message points to a file that has yet to arrive.
    await uploadWithProgress(path, uri, 'video/mp4');
    await uploadWithProgress(path, uri, 'video/mp4'); // as if the first answer had been lost
    return insertChatRow(roomId, memberId, { ...item, path });
  },

  printOf: (item: ChatOutboxItem) => print(item.uri ?? ''),
  async printOfReceived({ id, mediaPath, file }: Message) {
    return print(await localCopy({ id, path: mediaPath ?? '', name: file?.name ?? 'x' }));
  },
};

export type Phone = typeof phone;
// Callbacks from the test look names up in the page's global scope, where a constant of this
// module can't be found.
Object.assign(globalThis, { phone });
