import type { ToneKey } from '@/backend/models/tone';
import type { Stream } from '@/platform/sound/webrtc.types';

/** One person's place in a call with pictures. */
export type VideoSeat = {
  /** No two seats alike. */
  key: string;
  /** Stands on the picture, as in "You · muted". */
  label: string;
  /** Stands with the avatar while there is no picture, as in "Noor · camera off". */
  absent: string;
  letter: string;
  tone: ToneKey;
  stream: Stream | null;
  videoOn: boolean;
  /** The user's own front camera is shown as in a mirror. */
  mirror: boolean;
  speaking: boolean;
  /** Without one nothing shows that they speak. */
  colour: string | null;
};

/** Who shows a picture stands in rows of one or two, the others beside them. */
export type SeatArrangement = { rows: VideoSeat[][]; rest: VideoSeat[] };

/** What is known of the camera of another device in the call. */
export type PeerCamera = {
  device: string;
  name: string;
  /** It says that its camera is on. */
  cameraOn: boolean;
  /** What it shows is its screen. */
  sharing?: boolean;
  /** Its stream carries a picture. */
  picture: boolean;
  connected: boolean;
};

export const hasPicture = (stream: Stream | null | undefined): boolean => (stream?.getVideoTracks().length ?? 0) > 0;

export const callLayout = (
  cameraOn: boolean,
  peers: readonly Pick<PeerCamera, 'cameraOn' | 'picture'>[],
): 'audio' | 'video' => (cameraOn || peers.some((peer) => peer.cameraOn && peer.picture) ? 'video' : 'audio');

/** Of an odd number the first has the top row to itself, and of two each has a row. */
export function arrange(seats: readonly VideoSeat[]): SeatArrangement {
  const shown = seats.filter(({ videoOn }) => videoOn);
  const rows: VideoSeat[][] = [];
  let from = 0;
  while (from < shown.length) {
    const isAlone = shown.length <= 2 || (from === 0 && shown.length % 2 === 1);
    rows.push(shown.slice(from, (from += isAlone ? 1 : 2)));
  }
  return { rows, rest: seats.filter(({ videoOn }) => !videoOn) };
}
