import { fieldsOf, listOf, oneOf, textOf } from '@/backend/models/fields';
import type { CallPerson, RingWire } from '@/backend/models/ring';
import { DECLINE_WORDS } from './ringLimits';

const nameOf = (value: unknown) => textOf(value, 200);

/** Reads what came over a ring line. Null for what makes no sense; who is in `people` and `to` is not looked at yet. */
export function asRingWire(message: unknown): RingWire | null {
  const sent = fieldsOf(message);
  const [ringId, userId] = [nameOf(sent.ringId), nameOf(sent.userId)];
  if (!ringId || !userId) return null;
  switch (sent.kind) {
    case 'cancel':
    case 'accept':
      return { kind: sent.kind, ringId, userId };
    case 'answered': {
      const by = nameOf(sent.by);
      return by === null ? null : { kind: 'answered', ringId, userId, by };
    }
    case 'decline': {
      const words = oneOf(DECLINE_WORDS, sent.words);
      return { kind: 'decline', ringId, userId, words, ...(sent.busy === true && { busy: true }) };
    }
    case 'ring': {
      const isWhole =
        nameOf(sent.name) &&
        nameOf(sent.callKey) &&
        Array.isArray(sent.to) &&
        oneOf(['audio', 'video'], sent.callKind) &&
        oneOf(['direct', 'group'], sent.mode);
      if (!isWhole) return null;
      const { upgrade, ...ring } = sent;
      return (nameOf(upgrade) ? sent : ring) as unknown as RingWire;
    }
    default:
      return null;
  }
}

/** The people whom a ring names, without what is no person. */
export const peopleIn = (list: unknown): CallPerson[] =>
  listOf(list).flatMap((entry) => {
    const { userId, name } = fieldsOf(entry);
    const id = nameOf(userId);
    return id && typeof name === 'string' ? [{ userId: id, name: name.slice(0, 200) }] : [];
  });

/** The same for a list of ids. */
export const idsIn = (list: unknown): string[] => listOf(list).flatMap((entry) => nameOf(entry) ?? []);
