/*
 * Handles subtitles between a page and a viewer's choice. `readPageSubs` turns a page's message
 * into a checked list or cue, `keepPick` fits the current choice to a list, and `subOptions` and
 * `subsLine` put both into words. `pageSubsCommand` goes the other way and carries the choice to
 * the page. Nothing is stored here: callers hold the list and the choice and pass them in.
 */
import { fieldsIn, fieldsOf, listOf } from '@/backend/models/fields';
import type { PageSubsMessage } from '../players/player';
import { isFrameId, isRelayId, isViewerId } from '../relaySignal';
import { asSubsList, cleanCue, isPick } from '../subtitles';
import type { SubsList, SubsPick, SubsTrack } from '../watch';
import { callInPage, NO_SCRIPT } from './pages';

const LONGEST_MESSAGE = 3_000;

/** What a page posts about its subtitles; null for anything else. */
export function readPageSubs(text: string): PageSubsMessage | null {
  // The type promises a string, but the text comes from a page, so it is checked at run time, and
  // its length before any parsing.
  if (typeof text !== 'string' || text.length > LONGEST_MESSAGE) return null;
  const { qv, sid, fid, vid, op, ...fields } = fieldsIn(text);
  // `readPageRelay` wants 2 here, so neither reader takes the other's messages.
  if (qv !== 3 || !isRelayId(sid) || !isFrameId(fid)) return null;
  if (op === 'cue') {
    if (typeof fields.text !== 'string') return null;
    // A bad `vid` is dropped without losing the cue.
    return { op, sid, fid, text: cleanCue(fields.text), ...(isViewerId(vid) && { vid }) };
  }
  if (op !== 'subs' || !Array.isArray(fields.tracks)) return null;
  const tracks = listOf(fields.tracks).map((track) => {
    const { k, l, g, b } = fieldsOf(track);
    // Only the number 1 marks a track as bad; `true` would not. The other values are still
    // unchecked and go to `asSubsList` as they came.
    return { k, label: l, lang: g, bad: b === 1 };
  });
  // The mapped tracks must come after the spread, or the page's raw ones would replace them.
  const list = asSubsList({ ...fields, tracks });
  return list && { op, sid, fid, ...list };
}

/** Tells a page which subtitles a viewer wants. */
export function pageSubsCommand({ sid, pick, vid }: { sid: string; pick: SubsPick; vid?: string }): string {
  const isSound = isRelayId(sid) && isPick(pick) && (vid === undefined || isViewerId(vid));
  return isSound ? callInPage('__qvSubs', { sid, pick, vid }) : NO_SCRIPT;
}

/** The choice that holds with a new list: a track that is gone or can't be read gives way to the sender's. */
export function keepPick(pick: SubsPick, list: SubsList | null): SubsPick {
  // Without a list there is nothing to judge a track by, so the choice stays until one arrives.
  if (pick === 'off' || pick === 'same' || !list) return pick;
  return list.tracks.some(({ k, bad }) => k === pick && !bad) ? pick : 'same';
}

export function trackName({ k, label, lang }: SubsTrack): string {
  // Splits at everything but letters, digits and hyphens, so "Full (EN)" contains the word `en`
  // but "English" doesn't, and `pt-BR` stays whole.
  const words = label.toLowerCase().split(/[^\p{L}\p{N}-]+/u);
  if (label && lang && !words.includes(lang.toLowerCase())) return `${label} (${lang})`;
  // Keys count from zero after their first letter: `t3` becomes Track 4.
  return label || lang || `Track ${Number(k.slice(1)) + 1}`;
}

type Option = { key: SubsPick; label: string; disabled: boolean };

export function subOptions(list: SubsList | null, name: string): Option[] {
  // Unreadable tracks stay in the list, disabled, so that the viewer sees they exist.
  const tracks = (list?.tracks ?? []).map((track) => ({
    key: track.k as SubsPick,
    label: track.bad ? `${trackName(track)}, can't be read` : trackName(track),
    disabled: track.bad,
  }));
  return [
    { key: 'off', label: 'Off', disabled: false },
    { key: 'same', label: `As on ${name}'s screen`, disabled: false },
    ...tracks,
  ];
}

/** Explains what a viewer reads, where that isn't plain. */
export function subsLine(list: SubsList | null, pick: SubsPick, name: string): string | null {
  if (!list) return `No subtitles have come from ${name}'s page yet.`;
  // `every` is also true of an empty list, so this covers both no tracks and none readable; the
  // length then picks the sentence. With `dom` set, neither is said.
  if (!list.dom && list.tracks.every(({ bad }) => bad)) {
    return list.tracks.length > 0
      ? `${name}'s page has subtitles this phone can't read: the site won't let their file be copied.`
      : `${name}'s page offers no subtitles this phone can read. Subtitles drawn into the picture itself still show in it.`;
  }
  // Worth explaining only when the viewer follows the sender and the sender has nothing on.
  if (pick !== 'same' || list.cur !== null) return null;
  return `${name} has no subtitles on. Pick one here to see it on your phone only.`;
}

export const showCue = (pick: SubsPick, text: string): boolean => pick !== 'off' && text !== '';
