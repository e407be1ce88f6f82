import { report, reported } from '@/backend/client/report';
import { files } from '@/platform/files';
import { receivedFolder } from './receivedFolder';

/** Lies with what was loaded of a message whose video the phone's player has kept. */
const PLAYED = 'played';
/** There while the player still holds videos that are gone. */
const owed = () => `${files.cache}videos-to-forget`;

export async function notePlayed(messageId: string): Promise<void> {
  await files.write(`${receivedFolder()}${messageId}/${PLAYED}`, '').catch(reported('video.played'));
}

/** Whether the player has kept something of a message, by the folder of what was loaded of it. */
export const wasPlayed = async (folder: string): Promise<boolean> => (await files.size(folder + PLAYED)) !== null;

/** Has the player forget its videos. It lets go only of all at once, and only while none is open: then they wait. */
export async function forgetPlayed(): Promise<void> {
  await files.write(owed(), '');
  await forgetOwed();
}

/** For when the last video was closed, and for the start. */
export async function forgetOwed(): Promise<void> {
  try {
    if ((await files.size(owed())) === null) return;
    await (await import('@/platform/video')).forgetVideos();
    await files.remove(owed());
  } catch (error) {
    if (!/active players/.test(String(error))) report(error, 'video.forget');
  }
}
