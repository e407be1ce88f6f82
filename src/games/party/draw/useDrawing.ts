import { useEffect, useState } from 'react';
import type { CircleGame } from '@/backend/models/game';
import { privateLine } from '@/backend/realtime/privateLine';
import { drawTopic, inboxTopic } from '@/backend/realtime/topics';
import { createDrawing } from './drawing';
import { dgStrokes } from './drawGuess';

/** The drawing of the round that is played. The board follows its strokes: each draws nothing else anew. */
export function useDrawing({ id, round }: Pick<CircleGame, 'id' | 'round'>, me: string | null) {
  const [drawing] = useState(() => createDrawing(dgStrokes));
  useEffect(() => drawing.stop, [drawing]);
  useEffect(() => void drawing.follow(id, round), [drawing, id, round]);
  useEffect(() => {
    if (me === null) return;
    // What was drawn before is not told again.
    const line = privateLine(inboxTopic(drawTopic(id), me), 'drawn', drawing.hear, (status) => {
      if (status === 'joined') void drawing.load();
    });
    return line.close;
  }, [drawing, id, me]);
  return drawing;
}
