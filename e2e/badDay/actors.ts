import type { CircleGame, CoupleGame } from '@/backend/models/game';
import type { Backend } from '../../local/backend';
import type { Person } from '../../supabase/tests/kit';
import type { GlowKey } from '@/rooms/ledger/presence';
import type { App } from './app';
import type { Morning } from './morning';
import type { Phone } from './phone';

/** What somebody has said, wherever it turns up. */
export const WORDS = /\b(?:Ada|Noor|Sam|Tom|Thief|Secret) \d+\b/g;

/** Somebody with a phone, and the app while it runs. */
export type Actor = {
  name: string;
  person: Person;
  phone: Phone;
  app: App | null;
  /** The words that the backend has told this phone, and those that it has pushed there, as often as it did. */
  heard: Set<string>;
  pushed: string[];
  game: CoupleGame | null;
  party: CircleGame | null;
  secret: ReturnType<App['openSecretChat']> | null;
};

export type Day = {
  morning: Morning;
  backend: Backend;
  ada: Actor;
  noor: Actor;
  sam: Actor;
  tom: Actor;
  /** Has Ada's old phone. */
  thief: Actor;
  said: { id: string; text: string; by: Actor; room: string }[];
  /** What was stored in tables, by its words. */
  kept: { text: string; by: Actor; table: string }[];
  secrets: string[];
  /** Where somebody has been, and when. */
  places: { text: string; by: Actor; from: number; until: number }[];
  /** Between what the backend had confirmed and what it was asked to end. */
  pauses: { by: Actor; from: number; until: number }[];
  /** What each last said of themselves; null while that may not have arrived. */
  feelings: Map<Actor, GlowKey | null>;
  /** By whom last. */
  ticked: Map<string, Actor>;
  answered: Set<string>;
  votes: { by: Actor; round: number; about: string }[];
  /**
   * When the backend had confirmed that somebody is out: the thief of the account, Tom of the circle, Noor of Sam's
   * sight.
   */
  out: Record<'thief' | 'tom' | 'noor', number>;
};
