import type { IntentEvent } from '../rules/intent';
import { itemKey } from '../rules/items';
import type { Core, Decision } from './core';

/** How long a decision counts that this phone made before it had heard of the others. */
const EARLY_MS = 8_000;

/**
 * Remembers what this phone decided before it had heard of the others. The room may be further on than it knew, and
 * then the others ignore that decision.
 */
export function createEarlyWord(room: Core) {
  let isInformed = false;
  let early: { kind: Decision; ms: number } | null = null;

  function isUndoneBy(event: IntentEvent, kind: Decision): boolean {
    if (event.kind !== 'tick' && event.kind !== 'load') return false; // what the others press comes after it
    if (kind === 'load') return true;
    const opened = room.opened.get();
    if (event.kind === 'load') return opened !== null && itemKey(opened.item) === itemKey(event.item);
    return kind === 'seek' || event.playing !== room.is.intent.playing;
  }

  return {
    /** To be called after a time in which this phone has heard nothing. */
    forget: () => void (isInformed = false),
    note(kind: Decision) {
      if (!isInformed && room.isTogether()) early = { kind, ms: Date.now() };
    },
    /** Answers what must be decided again, or the others' newer state would undo it. */
    hear(event: IntentEvent, isNews: boolean): Decision | null {
      const missed = early;
      early = null;
      isInformed = true;
      const counts = missed && isNews && Date.now() - missed.ms < EARLY_MS && room.mayControl.get();
      return counts && isUndoneBy(event, missed.kind) ? missed.kind : null;
    },
  };
}
