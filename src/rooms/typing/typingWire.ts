import { oneOf, textOf } from '@/backend/models/fields';

/** What a phone hears when somebody in the room starts or stops typing. */
export type TypingWire = { kind: 'typing' | 'stopped'; userId: string };

export function asTypingWire(heard: unknown): TypingWire | null {
  const fields = Object(heard) as Record<keyof TypingWire, unknown>;
  const kind = oneOf(['typing', 'stopped'], fields.kind);
  const userId = textOf(fields.userId, 64);
  return kind && userId ? { kind, userId } : null;
}
