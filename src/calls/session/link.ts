import type { Candidate, Track } from '@/platform/sound/webrtc.types';
import type { PeerLink } from './sessionCore';

type Recovery = {
  /** When the link broke (ms). */
  since: number;
  lastTry: number | null;
  tick: ReturnType<typeof setInterval>;
};

/** A link with all that the call itself keeps of it. */
export type Link = PeerLink & {
  /** This side makes the offers: on each link exactly one does, so they never cross. */
  readonly offers: boolean;
  readonly madeAt: number;
  /** The turn of the latest offer, made or taken here; 0 before the first. */
  turn: number;
  /** The turn of the description that the other side has given. */
  heardTurn: number;
  /** Candidates that came before it. */
  early: { candidate: Candidate; turn: number }[];
  /** Descriptions are made and taken one after the other. */
  inOrder: <T>(work: () => Promise<T>) => Promise<T>;
  /** Settles when this side's description is out, which its candidates have to wait for. */
  described: Promise<void>;
  received: Track[];
  /** Gives up a link that never came up. */
  grace: ReturnType<typeof setTimeout> | null;
  recovering: Recovery | null;
  /** When this side last restarted it (ms). */
  restartedAt: number;
};

/** Whether this side makes the offers on a link between the two devices. */
export const offersTo = (mine: string, theirs: string): boolean => mine > theirs;

export const isUp = ({ connection }: PeerLink): boolean =>
  connection.iceConnectionState === 'connected' || connection.iceConnectionState === 'completed';
