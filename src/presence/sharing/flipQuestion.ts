/*
 * Picks the question, if any, that stands before a switch on what a circle sees. It only builds
 * the words; the caller shows them and acts on the answer.
 */
import type { Question } from '@/platform/screen/dialogs.types';
import type { Layer } from '@/rooms/room';

/** What to ask before a switch is turned: null when that needs no question. */
export function flipQuestion(part: { key: Layer; label: string }, circleName: string, on: boolean): Question | null {
  // Comes first because the exact location asks both ways, while the other layers ask only when
  // turned off.
  if (part.key === 'exact') return on ? sharesExactly(circleName) : stopsExactly(circleName);
  if (on) return null;
  return {
    title: `${part.label} · ${circleName}`,
    message: 'Turning this off also deletes its history.',
    action: 'Turn off',
    destructive: true,
  };
}

/**
 * Not marked destructive, as sharing deletes nothing.
 */
const sharesExactly = (circleName: string): Question => ({
  title: `Share your exact location with ${circleName}?`,
  message:
    "They'll see exactly where you are, how far away you are, whether you're walking or driving and how fast, and can " +
    'open it in Google Maps. It updates about every 30 seconds while you move. It stops when you pause sharing or turn ' +
    'this off.',
  action: 'Share',
});

/**
 * Says what remains visible, since Place is a switch of its own.
 */
const stopsExactly = (circleName: string): Question => ({
  title: `Stop sharing your exact location with ${circleName}?`,
  message: 'Your exact location is removed from this circle now. They still see your area if Place is on.',
  action: 'Stop sharing',
  destructive: true,
});
