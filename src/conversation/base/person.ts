import type { Dev2Tone } from '@/design/tokens/dev2People';

/** What stands for somebody: their photo, or their initial on their tone. */
export type Face = { letter: string; tone: Dev2Tone; uri?: string | null };

export type Person = Face & { name: string };

/** Somebody who has read a message. */
export type Reader = Face & { id: string };
