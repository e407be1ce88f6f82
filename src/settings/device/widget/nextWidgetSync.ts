/** What the widget shows, as far as this start of the app knows. */
export type WidgetSyncState =
  | { kind: 'unknown' }
  | { kind: 'cleared' }
  /** The circle is known, but nothing has been written of it. */
  | { kind: 'waiting'; roomId: string }
  | { kind: 'written'; userId: string; roomId: string; readAt: number };

export type WidgetSyncInput = {
  /** It is known who is signed in, if anybody, and which rooms they have. */
  settled: boolean;
  /** Who is signed in and has a profile. */
  userId: string | null;
  /** Their first circle. */
  roomId: string | null;
  /** The last time that somebody's circle was read for them. */
  ledger: { roomId: string; readAt: number } | null;
};

type Step = { action: 'nothing' | 'clear' | 'write'; state: WidgetSyncState };

/**
 * What to do with the widget. It keeps its picture of a circle while that is read again, and loses it at once when it
 * becomes another circle's or another person's: whoever holds the phone sees the home screen without unlocking the app.
 */
export function nextWidgetSync(state: WidgetSyncState, input: WidgetSyncInput): Step {
  const { settled, userId, roomId, ledger } = input;
  if (!settled) return { action: 'nothing', state };
  if (userId === null || roomId === null) {
    return { action: state.kind === 'cleared' ? 'nothing' : 'clear', state: { kind: 'cleared' } };
  }
  if (ledger?.roomId === roomId) {
    return { action: 'write', state: { kind: 'written', userId, roomId, readAt: ledger.readAt } };
  }
  if (state.kind !== 'written') return { action: 'nothing', state: { kind: 'waiting', roomId } };
  if (state.roomId === roomId && state.userId === userId) return { action: 'nothing', state };
  return { action: 'clear', state: { kind: 'waiting', roomId } };
}
