import type { Message } from '@/backend/models/message';
import { type Visibility, visibleMessages } from './disappearing';
import { newestFirst } from './roomMedia';

/** Without accents and capitals, so that "cafe" finds "Café". */
const folded = (text: string): string =>
  text
    .normalize('NFD')
    .replaceAll(/[\u0300-\u036f]/g, '')
    .toLowerCase();

/** The texts in which the words occur, newest first. */
export function searchMessages(messages: readonly Message[], query: string, visibility: Visibility): Message[] {
  const wanted = folded(query.trim());
  if (!wanted) return [];
  const isFound = ({ kind, deletedAt, body }: Message) =>
    kind === 'text' && !deletedAt && folded(body ?? '').includes(wanted);
  return newestFirst(visibleMessages(messages, visibility).filter(isFound));
}

/** Where the query first stands in a text, letter by letter; null when it was only found without its accents. */
export function matchRange(text: string, query: string): { start: number; end: number } | null {
  const wanted = query.trim().toLowerCase();
  const letters = [...text].map((letter) => letter.toLowerCase()); // some are longer as small ones
  const from = wanted ? letters.join('').indexOf(wanted) : -1;
  if (from === -1) return null;
  /** The place in the text of what stands there in small letters. */
  function placeOf(at: number) {
    let place = 0;
    let passed = 0;
    for (const letter of text) {
      if (passed >= at) break;
      passed += letter.toLowerCase().length;
      place += letter.length;
    }
    return place;
  }
  return { start: placeOf(from), end: placeOf(from + wanted.length) };
}
