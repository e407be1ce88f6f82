/*
 * Picks the opened author's moments out of the loaded list and freezes them, so later loads don't
 * shift the viewer under the user. Until a sequence is found, it tells apart waiting, ended and
 * failed by comparing the present data and error with those seen at the start or at the last
 * retry.
 */
import { useState } from 'react';
import type { RoomPerson } from '@/rooms/room';
import { viewerOrder } from '../board/board';
import { type Moments, useMoments } from '../board/moments';
import type { Spark } from '../spark';

type Sequence = { moments: Spark[]; people: RoomPerson[]; start: number };

type Opened = { sequence: Sequence } | { sequence: null; ended: boolean; error: unknown; retry: () => void };

/** Everything that the author of the opened moment shows. It stays as it was when it was first known. */
export function useSequence(openedId: string): Opened {
  const { data, error, retry } = useMoments('spark.read');
  const [held, setHeld] = useState<Sequence | null>(null);
  const [before, setBefore] = useState({ data, error }); // what was known when the screen asked
  const sequence = held ?? sequenceOf(data, openedId);
  if (sequence) {
    // Set during render, which React allows because the check on held keeps it from repeating.
    if (!held) setHeld(sequence);
    return { sequence };
  }
  // Data that was already there is no proof that the moment is gone. Only a new value counts as an
  // answer.
  const isAnswered = data !== before.data || error !== before.error;
  return {
    sequence: null,
    ended: isAnswered && error === null,
    error: isAnswered ? error : null,
    retry() {
      // Taking the present error as the new baseline hides it until the next answer comes.
      setBefore({ data, error });
      retry();
    },
  };
}

function sequenceOf(data: Moments | null, openedId: string): Sequence | null {
  if (!data) return null;
  const { people } = data;
  const outsideCouples = new Set(data.moments);
  // The set compares by object identity, so both lists must share the same moment objects. The
  // opened moment stays in even if data.moments lacks it.
  const shown = data.all.filter((moment) => moment.id === openedId || outsideCouples.has(moment));
  const moments = viewerOrder(shown, people, openedId);
  if (moments.length === 0) return null;
  return { moments, people, start: moments.findIndex(({ id }) => id === openedId) };
}
