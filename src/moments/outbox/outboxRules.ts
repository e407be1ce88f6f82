import { listOf, numberOf, oneOf, textOf } from '@/backend/models/fields';
import { restoreParts } from '@/backend/models/uploadPart';
import { backoffMs, isDue, MAX_TRIES } from '@/backoff';
import { from0To1 } from '@/within';
import { fontOf, groundOf } from '../momentLook';
import { captionPointOf } from '../spark';
import type { MomentOutboxItem } from './momentOutboxItem';

/** A finished upload counts for 45 minutes. After that the file may have been swept away. */
const UPLOAD_TRUSTED_MS = 2_700_000;

export const WORDS = {
  failed: "Your moment didn't send. Try again.",
  lost: "We couldn't find that file any more. Nothing was sent.",
  notReady: "We couldn't get that video ready. Nothing was sent.",
} as const;

type Items = readonly MomentOutboxItem[];

/** One moment for one room, due at once. */
export function newItem(
  share: Pick<
    MomentOutboxItem,
    'localId' | 'owner' | 'roomId' | 'kind' | 'caption' | 'recipients' | 'uri' | 'captionAt' | 'look'
  >,
  now: number,
): MomentOutboxItem {
  const caption = share.caption.trim();
  return {
    ...share,
    caption,
    recipients: [...new Set(share.recipients)],
    captionAt: share.kind === 'text' || !caption ? null : share.captionAt,
    prepared: share.kind !== 'video',
    state: 'waiting',
    tries: 0,
    nextAt: now,
    at: now,
  };
}

const oldestFirst = (items: Items) => [...items].sort((a, b) => a.at - b.at);
const isWaiting = ({ state }: MomentOutboxItem) => state === 'waiting';

/** The one to send next. One goes at a time, and the one that has waited longest goes first. */
export function nextDue(items: Items, now: number): MomentOutboxItem | null {
  if (items.some(({ state }) => state === 'sending')) return null;
  return oldestFirst(items).find((item) => isWaiting(item) && isDue(item.nextAt, now, item.tries)) ?? null;
}

/** When the next item becomes due; null when none waits. */
export function wakeAt(items: Items): number | null {
  const times = items.filter(isWaiting).map(({ nextAt }) => nextAt);
  return times.length > 0 ? Math.min(...times) : null;
}

/** The item after an attempt that is worth another, until there were enough of them. */
export function retryLater(item: MomentOutboxItem, now: number): MomentOutboxItem {
  const tries = item.tries + 1;
  if (tries >= MAX_TRIES) return { ...item, tries, state: 'failed', why: WORDS.failed };
  return { ...item, tries, state: 'waiting', nextAt: now + backoffMs(tries) };
}

/** What the user asks for by hand. A refused moment can only be thrown away. */
export const retryNow = (item: MomentOutboxItem, now: number): MomentOutboxItem =>
  item.state === 'failed' ? { ...item, state: 'waiting', tries: 0, nextAt: now, why: undefined } : item;

export const uploadTrusted = ({ uploadedAt }: MomentOutboxItem, now: number): boolean =>
  uploadedAt !== undefined && now - uploadedAt < UPLOAD_TRUSTED_MS;

/** A stored queue, as far as it is the owner's and whole. `adopt` takes over items from before they named an owner. */
export function restore(stored: unknown, owner: string | null, now: number, adopt = false): MomentOutboxItem[] {
  if (!owner) return [];
  return listOf(stored).flatMap((entry) => {
    const item = itemOf(entry, owner, now, adopt);
    return item ? [item] : [];
  });
}

function itemOf(entry: unknown, me: string, now: number, adopt: boolean): MomentOutboxItem | null {
  const fields: { readonly [Field in keyof MomentOutboxItem]?: unknown } = Object(entry);
  const { owner, caption } = fields;
  const { x, y }: { x?: unknown; y?: unknown } = Object(fields.captionAt);
  if (owner ? owner !== me : !adopt) return null;
  const [localId, roomId] = [textOf(fields.localId), textOf(fields.roomId)];
  const kind = oneOf(['text', 'photo', 'video'], fields.kind);
  const recipients = listOf(fields.recipients).filter((id) => typeof id === 'string');
  if (!localId || !roomId || !kind || typeof caption !== 'string' || recipients.length === 0) return null;
  const uri = textOf(fields.uri, 4_000) ?? undefined;
  const stored = oneOf(['waiting', 'failed', 'refused'], fields.state) ?? 'waiting'; // nothing is being sent any more
  if (kind !== 'text' && !uri && stored !== 'refused') return null;
  return {
    localId,
    owner: me,
    roomId,
    kind,
    caption,
    recipients,
    uri,
    captionAt: captionPointOf(x, y),
    look: lookOf(fields.look),
    prepared: kind !== 'video' || fields.prepared === true,
    state: stored,
    tries: numberOf(fields.tries) ?? 0,
    nextAt: stored === 'waiting' ? now : (numberOf(fields.nextAt) ?? now),
    at: numberOf(fields.at) ?? now,
    why: textOf(fields.why) ?? undefined,
    path: textOf(fields.path) ?? undefined,
    durationMs: numberOf(fields.durationMs),
    uploadedAt: numberOf(fields.uploadedAt) ?? undefined,
    transfer: restoreParts([fields.transfer])?.[0],
  };
}

function lookOf(value: unknown) {
  const { font, ground }: { font?: unknown; ground?: unknown } = Object(value);
  const known = fontOf(font);
  return known ? { font: known, ground: groundOf(ground) } : undefined;
}

/** From 0 to 1. `live` is how far its compression, or then its upload, has come. */
export function progressOf(item: MomentOutboxItem, live?: number): number {
  const { kind, state, prepared, uploadedAt } = item;
  const done = live === undefined ? undefined : from0To1(live);
  if (state === 'failed' || state === 'refused') return 0;
  if (kind === 'text') return state === 'sending' ? 0.6 : 0.1;
  if (kind === 'video' && !prepared) return 0.05 + 0.45 * (done ?? 0);
  if (uploadedAt !== undefined) return 0.9;
  if (state !== 'sending') return 0.5;
  return done === undefined ? 0.65 : 0.5 + 0.4 * done;
}

/** The whole queue in one line: one that is stuck hides the progress of those behind it. */
type MomentOutboxBubble =
  | { kind: 'none' }
  | { kind: 'stuck'; item: MomentOutboxItem }
  | { kind: 'sending'; progress: number; count: number };

export function bubbleState(items: Items, live: ReadonlyMap<string, number> = new Map()): MomentOutboxBubble {
  const inOrder = oldestFirst(items);
  const stuck = inOrder.find(({ state }) => state === 'failed' || state === 'refused');
  if (stuck) return { kind: 'stuck', item: stuck };
  const [first] = inOrder;
  if (!first) return { kind: 'none' };
  return { kind: 'sending', progress: progressOf(first, live.get(first.localId)), count: inOrder.length };
}
