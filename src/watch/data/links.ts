/*
 * Turns pasted text into something to watch, and finds a title, picture and source for an item.
 * Both ask the same backend function: `resolveLink` by way of `scanLink`, and so does
 * `describeItem`, unless the item is a YouTube video, which has a request of its own. Since scans
 * are kept, naming a link soon after it was pasted needs no second request. Failures come back as
 * values: a message, or details that are null.
 */
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { createOwnedStore } from '@/backend/data/owner';
import { fieldsOf, looseText } from '@/backend/models/fields';
import { addressOf, itemKey, withoutWww } from '../rules/items';
import { badLinkMessage, classifyLink, DRIVE_PRIVATE, drivePreview } from '../rules/links';
import { asDetails, asScanned, type ItemDetails, type ScanAnswer } from '../rules/scanned';
import type { WatchItem } from '../watch';

const FRESH_MS = 300_000;
const MOST_SCANS = 50;
const MOST_DETAILS = 100;

/** What was found out lately, for whoever is signed in. */
const found = createOwnedStore(() => ({
  scans: new Map<string, { answer: ScanAnswer; at: number }>(),
  details: new Map<string, ItemDetails>(),
  /** Keys of videos whose title was missing, which is reported once. */
  reported: new Set<string>(),
}));

/**
 * A Map lists its keys in the order they were first set, so the first is the oldest: the 51st scan
 * drops the first one. Setting a known key again renews its value but not its place.
 */
function keep<Value>(map: Map<string, Value>, key: string, value: Value, most: number) {
  map.set(key, value);
  const [oldest] = map.keys();
  if (map.size > most && oldest !== undefined) map.delete(oldest);
}

/** Asks the backend, and answers what it says, also as a refusal; undefined when nothing came that can be read. */
async function askServer(body: { url: string; roomId: string; describe?: true }, where: string): Promise<unknown> {
  try {
    const { data, error } = await supabase.functions.invoke<unknown>('scan-media', { body });
    if (!error) return data;
    // For a refusal `context` is the response, and its JSON says why: a 429 with a message is
    // answered like other data and not reported. Where no JSON can be read, the error is reported
    // instead.
    const answer: unknown = await Promise.resolve(error.context?.json?.()).catch(() => undefined);
    if (answer === undefined) report(error, where);
    return answer;
  } catch (error) {
    report(error, where);
    return undefined;
  }
}

/** What is at an address. Never fails. */
export async function scanLink(url: string, roomId: string): Promise<ScanAnswer> {
  const { scans } = found.get();
  const known = scans.get(url);
  if (known && Date.now() - known.at < FRESH_MS) return known.answer;
  const answer = asScanned(await askServer({ url, roomId }, 'watch.scan'));
  // A plain refusal isn't kept, so the same address is asked for again the next time.
  if (answer.ok || answer.page) keep(scans, url, { answer, at: Date.now() }, MOST_SCANS);
  return answer;
}

export type ResolvedLink = { ok: true; item: WatchItem } | { ok: false; message: string };

const itemAt = (source: 'file' | 'page', url: string, title: string | null): ResolvedLink => ({
  ok: true,
  item: { source, videoId: null, url, title },
});

/** What pasted text is to watch, or why it can't be watched. Never fails. */
export async function resolveLink(text: string, roomId: string): Promise<ResolvedLink> {
  const link = classifyLink(text);
  if (link.kind === 'bad') return { ok: false, message: badLinkMessage(link.why) };
  if (link.kind === 'youtube') {
    // No request here: the title stays null until `describeItem` looks for it.
    return { ok: true, item: { source: 'youtube', videoId: link.videoId, url: null, title: null } };
  }
  const first = await scanLink(link.url, roomId);
  if (first.ok) return itemAt('file', link.url, first.play.title);
  if (!link.drive) return first.page ? itemAt('page', link.url, first.page.title) : first;
  const preview = drivePreview(link.drive);
  const second = await scanLink(preview, roomId);
  if (second.ok) return itemAt('file', preview, second.play.title);
  if (second.page) return itemAt('page', preview, second.page.title);
  // A page at the first address with a refused preview is taken for a file that isn't shared;
  // otherwise the second refusal is passed on.
  return first.page ? { ok: false, message: DRIVE_PRIVATE } : second;
}

const NOTHING: ItemDetails = { title: null, thumbnail: null, sourceName: null };

/** What an item is called, looks like and comes from, as far as that can be told. Never fails. */
export async function describeItem(item: WatchItem, roomId: string): Promise<ItemDetails> {
  const { details } = found.get();
  const key = itemKey(item);
  const known = details.get(key);
  if (known) return known;
  const answer =
    item.source === 'youtube' ? await describeVideo(item.videoId, roomId) : await describeAt(item.url, roomId);
  // Details without a title are asked for again. Those with one have no age limit, unlike scans,
  // and make room once more than 100 are kept.
  if (answer.title) keep(details, key, answer, MOST_DETAILS);
  return answer;
}

async function describeVideo(videoId: string, roomId: string): Promise<ItemDetails> {
  const url = `https://www.youtube.com/watch?v=${videoId}`;
  const { reported } = found.get();
  const answer = await askServer({ url, roomId, describe: true }, 'watch.describe');
  const details = asDetails(answer);
  // With undefined, `askServer` has reported already, so only an answer that came without a title
  // counts, once for a video.
  if (!details.title && answer !== undefined && !reported.has(videoId)) {
    reported.add(videoId);
    report(new Error(`describe gave no title: ${reasonOf(answer)}`), 'watch.describe');
  }
  return { ...details, sourceName: details.sourceName ?? 'YouTube' };
}

function reasonOf(answer: unknown): string {
  const { describe, ok, message } = fieldsOf(answer);
  // Comes first, as such an answer may also have `ok: false` and would then read as a refusal.
  if (describe === true) return 'no oEmbed answer';
  return ok === true ? 'not a describe answer' : `refused (${looseText(message) || 'no reason'})`;
}

async function describeAt(url: string, roomId: string): Promise<ItemDetails> {
  const answer = await scanLink(url, roomId);
  if (answer.ok) {
    const { title, thumbnail = null, sourceName = null } = answer.play;
    return { title, thumbnail, sourceName };
  }
  if (!answer.page) return NOTHING;
  const host = addressOf(url)?.hostname;
  return { title: answer.page.title, thumbnail: null, sourceName: host ? withoutWww(host) : null };
}
