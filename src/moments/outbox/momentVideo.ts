import { report } from '@/backend/client/report';
import { dropCached } from '@/backend/media/videoCache';
import { REFUSED, VIDEO_BITRATE, VIDEO_LONG_SIDE, VIDEO_MAX_MS } from '@/backend/models/momentLimits';
import { picker } from '@/platform/pictures/picker';
import type { PickedMedia } from '@/platform/pictures/picker.types';
import { videoFiles } from '@/platform/pictures/videoFiles';

export type PickedVideo = Omit<PickedMedia, 'kind'>;

type VideoPick = PickedVideo | { refused: string } | { denied: true } | { cancelled: true };

/** Lets the user choose a video. `allowLong` takes one that has to be trimmed before it can be shared. */
export async function pickMomentVideo({ allowLong = false } = {}): Promise<VideoPick> {
  try {
    const picked = await picker.fromLibrary({ kinds: ['video'] });
    if (picked.status === 'denied') return { denied: true };
    const [video] = picked.status === 'picked' ? picked.items : [];
    if (!video) return { cancelled: true };
    const { kind: _, ...file } = video;
    if (allowLong || !file.durationMs || file.durationMs <= VIDEO_MAX_MS) return file;
    await dropCached(file.uri);
    return { refused: REFUSED.tooLong };
  } catch (error) {
    report(error, 'video.pick');
    return { refused: "We couldn't open that video. Try another one." };
  }
}

/** Writes a smaller video into the cache and answers its address. */
export const prepareMomentVideo = (uri: string, onProgress?: (fraction: number) => void): Promise<string> =>
  videoFiles.compress(uri, { bitRate: VIDEO_BITRATE, longSide: VIDEO_LONG_SIDE }, onProgress);
