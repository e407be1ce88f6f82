import { report, reported } from '@/backend/client/report';
import { files } from '@/platform/files/files';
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

/** A file for each moment whose video the player has kept, called by the moment's id. */
const playedMoments = () => `${files.cache}played-moments/`;

export async function notePlayedMoment(id: string): Promise<void> {
  await files.write(playedMoments() + id, '').catch(reported('video.playedMoment'));
}

/** Has the player forget its videos once the moment of one of them has ended or was taken back. */
export async function forgetEndedMoments(left: readonly string[]): Promise<void> {
  try {
    const kept = new Set(left.map((id) => playedMoments() + id));
    const ended = (await files.list(playedMoments())).filter((file) => !kept.has(file));
    if (ended.length === 0) return;
    await forgetPlayed();
    await Promise.all(ended.map(files.remove));
  } catch (error) {
    report(error, 'video.endedMoments');
  }
}

/** Has the player forget its videos. It lets go only of all at once, and only while none is open: then they wait. */
export async function forgetPlayed(): Promise<void> {
  await files.write(owed(), '');
  await forgetOwed();
}

/** By then the player of a view that went is gone. */
const CLOSED_MS = 1_000;

/** For views that show a video, when they go. */
export const forgetOnceClosed = (): void => void setTimeout(forgetOwed, CLOSED_MS);

/** For when the last video was closed, and for the start. */
export async function forgetOwed(): Promise<void> {
  try {
    if ((await files.size(owed())) === null) return;
    await (await import('@/platform/pictures/video')).forgetVideos();
    await files.remove(owed());
  } catch (error) {
    if (!/active players/.test(String(error))) report(error, 'video.forget');
  }
}
