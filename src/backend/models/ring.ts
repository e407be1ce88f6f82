import { labelIn } from './fields';

/** How long a call rings at most. */
export const RING_FOR_MS = 40_000;

/** The replies that a call can be declined with, and how they read. */
const DECLINE_LABEL = {
  "Can't talk": "Can't talk now",
  'Call you back': "I'll call you back",
} as const;
export type DeclineWords = keyof typeof DECLINE_LABEL;

export const declineLabel = (reply: string): string => labelIn(DECLINE_LABEL, reply);

export type CallPerson = { userId: string; name: string };

/** What phones tell one another while a call rings. */
export type RingWire =
  | {
      kind: 'ring';
      ringId: string;
      userId: string;
      name: string;
      callKind: 'audio' | 'video';
      mode: 'direct' | 'group';
      to: string[];
      callKey: string;
      people: CallPerson[];
      /** The one-to-one call that this group ring replaces. */
      upgrade?: string;
    }
  | { kind: 'cancel'; ringId: string; userId: string; why?: 'hung-up' | 'unanswered'; to?: string[] }
  | { kind: 'accept'; ringId: string; userId: string }
  | { kind: 'decline'; ringId: string; userId: string; words: DeclineWords | null; busy?: true }
  | { kind: 'answered'; ringId: string; userId: string; by: string };
