import { listOf, numberOf, oneOf, textOf } from './fields';
import { ownedBy } from './owner';
import { restoreParts, type UploadPart } from './uploadPart';

const KINDS = ['text', 'photo', 'voice', 'video', 'file'] as const;

/** A message that has not reached the backend yet. */
export type ChatOutboxItem = {
  /** Becomes the message's id, so that every attempt sends the same row. */
  localId: string;
  /** Text when absent. */
  kind?: (typeof KINDS)[number];
  body: string;
  at: string;
  state: 'sending' | 'failed';
  tries?: number;
  /** When it is due; infinity waits for the network; absent while it is new, on its way or failed. */
  nextAt?: number;
  /** Why it will never be tried again, as a sentence. */
  refused?: string;
  /** The backend has answered, but refused it for now: the texts behind it don't wait. Never stored. */
  yields?: boolean;
  /** The user has dropped it after it was tried. What is left to do is to take back what may have arrived. */
  discarded?: boolean;
  replyTo?: string;
  /** Files that were picked together share it, and arrive in their order here. */
  pick?: string;
  uri?: string;
  thumbUri?: string;
  path?: string;
  prepared?: boolean;
  durationMs?: number;
  name?: string;
  size?: number;
  mime?: string;
  peaks?: number[];
  parts?: UploadPart[];
  owner?: string;
  /** From 0 to 1, for the eye only: never stored. */
  progress?: number;
};

export const kindOf = (item: Pick<ChatOutboxItem, 'kind'>): (typeof KINDS)[number] => item.kind ?? 'text';

/** The items without those that have been sent; the same list when there are none. */
export function settleOutbox(items: readonly ChatOutboxItem[], sent: ReadonlySet<string>): readonly ChatOutboxItem[] {
  const left = items.filter((item) => !sent.has(item.localId));
  return left.length === items.length ? items : left;
}

/** What the owner left unsent, from a room's stored outbox. Every item waits for a fresh round of tries. */
export function readOutbox(stored: string | null, owner: string | null, adopt = false): ChatOutboxItem[] {
  try {
    const items: unknown = JSON.parse(stored || '[]');
    return Array.isArray(items)
      ? ownedBy(
          items.map(itemOf).filter((item) => item !== null),
          owner,
          adopt,
        )
      : [];
  } catch {
    return [];
  }
}

/** Far more than a message or a file's address can have. */
const LONGEST = 100_000;

function itemOf(stored: unknown): ChatOutboxItem | null {
  const fields: { readonly [Field in keyof ChatOutboxItem]?: unknown } = Object(stored);
  const text = (value: unknown) => textOf(value, LONGEST) ?? undefined;
  const number = (value: unknown) => numberOf(value) ?? undefined;
  const localId = text(fields.localId);
  const body = fields.body === '' ? '' : text(fields.body);
  const kind = oneOf(KINDS, fields.kind ?? 'text');
  const uri = text(fields.uri);
  if (localId === undefined || body === undefined || !kind || (kind !== 'text' && uri === undefined)) return null;
  const peaks = listOf(fields.peaks).filter((peak) => typeof peak === 'number');
  return {
    localId,
    kind,
    body,
    at: text(fields.at) ?? '',
    state: 'failed',
    tries: 0,
    refused: text(fields.refused),
    discarded: fields.discarded === true || undefined,
    replyTo: text(fields.replyTo),
    pick: text(fields.pick),
    uri,
    thumbUri: text(fields.thumbUri),
    path: text(fields.path),
    prepared: fields.prepared === true || undefined,
    durationMs: number(fields.durationMs),
    name: text(fields.name),
    size: number(fields.size),
    mime: text(fields.mime),
    peaks: peaks.length > 0 ? peaks : undefined,
    parts: restoreParts(fields.parts),
    owner: text(fields.owner),
  };
}
