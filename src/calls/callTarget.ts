import type { CallPerson } from '@/backend/models/ring';

/** Whom a call is with: a person in a direct room, or the people of a circle. */
export type CallTarget = {
  /** The room. */
  id: string;
  name: string;
  group?: boolean;
  toUser?: string;
  people?: CallPerson[];
  /** Until when that person has gone dark, if they have. It is looked up where it is left out. */
  darkUntil?: string | null;
};
