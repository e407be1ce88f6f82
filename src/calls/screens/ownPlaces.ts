import { hasPicture, type VideoSeat } from '../kit/seats';
import type { CallState } from '../session/callState';

type Own = Pick<CallState, 'cameraOn' | 'local' | 'muted' | 'facing'>;

/** Where the user is seen in their own call: a tile of the app's small window, and a seat among the pictures. */
export function ownPlaces(
  { cameraOn, local, muted, facing }: Own,
  light: Pick<VideoSeat, 'speaking' | 'colour'>,
  photo: string | null,
) {
  const shared = { key: 'self', ...light, mirror: facing === 'user' };
  const isShown = cameraOn && hasPicture(local);
  const seat: VideoSeat = {
    ...shared,
    label: muted ? 'You · muted' : 'You',
    absent: 'You · camera off',
    letter: 'Y',
    tone: 'gold',
    stream: local,
    videoOn: isShown,
  };
  return { seat, tile: { ...shared, name: 'You', stream: isShown ? local : null, photo } };
}
