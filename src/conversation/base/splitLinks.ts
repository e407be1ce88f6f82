import { SITE } from '@/account/site';
import { inWrittenOrder } from '@/writtenOrder';

/** A stretch of a text as it was written, and where it leads if it is a link. */
type TextPart = { text: string; url?: string };

const host = SITE.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
/** Marks and brackets of Chinese, Japanese and Arabic texts, which have no space behind a link and stand in none. */
const FOREIGN_MARKS = '、。，．！？；：（）「」『』【】《》〈〉،؛؟۔';
const ENDS = `\\s<>"${FOREIGN_MARKS}`;
const candidates = new RegExp(`\\b(?:(?:https?://|www\\.)[^${ENDS}]+|${host}/[^${ENDS}]*)`, 'gi');

const hasScheme = /^https?:\/\//i;
const isBare = /^(?:https?:\/\/|www)$/i;

/**
 * Cuts a text at its links. Together the parts are the whole text, and there is always one. Where there is a link, marks
 * that turn words around are left out, or it would read as another one.
 */
export function splitLinks(written: string): TextPart[] {
  const text = inWrittenOrder(written);
  const parts: TextPart[] = [];
  let end = 0;
  for (const { 0: candidate, index } of text.matchAll(candidates)) {
    const link = trim(candidate);
    if (isBare.test(link)) continue;
    if (index > end) parts.push({ text: text.slice(end, index) });
    parts.push({ text: link, url: hasScheme.test(link) ? link : `https://${link}` });
    end = index + link.length;
  }
  if (parts.length === 0) return [{ text: written }];
  if (end < text.length) parts.push({ text: text.slice(end) });
  return parts;
}

const marks = ".,;:!?'";
const marksAndQuotes = `${marks}\u2019\u201D`;

/**
 * Leaves to the sentence what ends it: marks, and brackets that the link didn't open. Anybody can send a link with any
 * number of them, so each character is looked at once.
 */
function trim(candidate: string): string {
  let unopened = 0;
  for (const character of candidate) {
    if (character === ')') unopened++;
    if (character === '(') unopened--;
  }
  let end = endBefore(marksAndQuotes, candidate, candidate.length);
  while (unopened > 0 && candidate[end - 1] === ')') {
    unopened--;
    end = endBefore(marks, candidate, end - 1);
  }
  return candidate.slice(0, end);
}

function endBefore(characters: string, text: string, end: number): number {
  while (end > 0 && characters.includes(text.charAt(end - 1))) end--;
  return end;
}

/** The app's own route for a link that invites to a room or connects with a person; null for all that it can't open. */
export function inAppPath(url: string): string | null {
  let address: URL;
  try {
    address = new URL(url);
  } catch {
    return null;
  }
  const isOurs = /^https?:$/.test(address.protocol) && address.host === SITE;
  return isOurs ? (/^(\/[cj]\/[\w-]{1,64})\/?$/.exec(address.pathname)?.[1] ?? null) : null;
}
