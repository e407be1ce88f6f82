import type { CallPerson } from '@/backend/models/ring';

/** Whom a call is with: a person in a direct room, or the people of a circle. */
export type CallTarget = {
  /** The room. */
  id: string;
  name: string;
  group?: boolean;
  toUser?: string;
  people?: CallPerson[];
  darkUntil?: string | null;
};
