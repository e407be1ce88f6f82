import type { SubsList, SubsPick, SubsTrack } from './watch';

export const TRACKS_MAX = 12;
/** The longest text that is shown at once. */
export const CUE_MAX = 400;
const LINES_MAX = 3;
const LABEL_MAX = 60;

const TRACK_KEY = /^t(\d|1[01])$/;
const LANGUAGE = /^[a-z\d-]{0,16}$/i;

/** A subtitle as plain text; empty when nothing is on show. */
export function cleanCue(text: unknown): string {
  if (typeof text !== 'string') return '';
  return text
    .replace(/<[^>]*>/g, '')
    .replaceAll('&nbsp;', ' ')
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .replaceAll('&amp;', '&') // last, or a text that was encoded twice would be decoded twice
    .replace(/[^\P{Cc}\n\t]/gu, '')
    .split('\n')
    .map((line) => line.replace(/[ \t]+/g, ' ').trim())
    .filter((line) => line !== '')
    .slice(0, LINES_MAX)
    .join('\n')
    .slice(0, CUE_MAX);
}

export const isPick = (value: unknown): value is SubsPick =>
  value === 'off' || value === 'same' || (typeof value === 'string' && TRACK_KEY.test(value));

/** The subtitles that a page offers, or null when any of them is not what it should be. */
export function asSubsList(value: unknown): SubsList | null {
  const { tracks: listed, cur = null, dom } = Object(value) as Record<string, unknown>;
  if (!Array.isArray(listed) || listed.length > TRACKS_MAX) return null;
  const tracks = listed.map(trackOf).filter((track) => track !== null);
  const keys = new Set(tracks.map((track) => track.k));
  if (keys.size < listed.length) return null;
  if (cur !== null && cur !== 'dom' && !(typeof cur === 'string' && keys.has(cur))) return null;
  return { tracks, cur, dom: dom === true };
}

function trackOf(value: unknown): SubsTrack | null {
  const { k, label, lang, bad } = Object(value) as Record<string, unknown>;
  if (typeof k !== 'string' || !TRACK_KEY.test(k)) return null;
  return {
    k,
    label: typeof label === 'string' ? cleanCue(label.slice(0, CUE_MAX)).replaceAll('\n', ' ').slice(0, LABEL_MAX) : '',
    lang: typeof lang === 'string' && LANGUAGE.test(lang) ? lang : '',
    bad: bad === true,
  };
}
