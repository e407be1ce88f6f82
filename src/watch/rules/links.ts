/*
 * Sorts pasted text into a YouTube video, an https link or a reason for refusing it, and builds
 * and recognises Google Drive addresses. Text is tried as a video first, then parsed as a URL,
 * then checked for a Drive id, from which a download address is built anew. Nothing is remembered
 * between calls; the remaining functions turn a refusal into the sentence to show.
 */
import { addressOf } from './items';

/** What pasted text turns out to be. `drive` is the id of a Google Drive file, whose address is that of its download. */
export type LinkClass =
  | { kind: 'youtube'; videoId: string }
  | { kind: 'link'; url: string; drive?: string }
  | { kind: 'bad'; why: 'empty' | 'not-a-link' | 'not-https' };

const VIDEO_ID = /^[\w-]{11}$/;
/** Wherever an address names a video, in the order in which they count. */
const VIDEO_PLACES = [
  /youtu\.be\/([\w-]{11})/,
  /[?&]v=([\w-]{11})/,
  /youtube\.com\/(?:embed|shorts|live|v)\/([\w-]{11})/,
];

export function youtubeId(text: string): string | null {
  const trimmed = text.trim();
  if (VIDEO_ID.test(trimmed)) return trimmed;
  // The first pattern that matches wins, so youtu.be/ID counts before a v= in the same text. The
  // patterns have no g flag, so exec keeps no position from one call to the next.
  for (const place of VIDEO_PLACES) {
    const id = place.exec(trimmed)?.[1];
    if (id) return id;
  }
  return null;
}

export function classifyLink(text: string): LinkClass {
  const trimmed = text.trim();
  if (trimmed === '') return { kind: 'bad', why: 'empty' };
  // Must come before the address is parsed: a bare id is no URL, and a YouTube link with http
  // would be refused as not-https.
  const videoId = youtubeId(trimmed);
  if (videoId) return { kind: 'youtube', videoId };
  const address = addressOf(trimmed);
  if (address?.protocol === 'http:') return { kind: 'bad', why: 'not-https' };
  if (address?.protocol !== 'https:') return { kind: 'bad', why: 'not-a-link' };
  const drive = driveId(address);
  if (drive) return { kind: 'link', url: driveDownload(drive), drive };
  // Without its fragment, a.mp4#t=10 comes to the same url as a.mp4, and itemKey uses that url as
  // the key.
  address.hash = '';
  return { kind: 'link', url: address.href };
}

export function badLinkMessage(why: Extract<LinkClass, { kind: 'bad' }>['why']): string {
  if (why === 'empty') return 'Paste a link first.';
  if (why === 'not-https') return 'Only links that start with https can be played.';
  return "That isn't a link. Check it and try again.";
}

const DRIVE_HOST = 'drive.google.com';
/**
 * Ids go into addresses unescaped, which works because these characters need no escaping.
 */
const DRIVE_ID = /^[\w-]{10,200}$/;

/** The file that a Google Drive address is about. */
export function driveId({ hostname, pathname, search }: URL): string | null {
  if (![DRIVE_HOST, 'docs.google.com'].includes(hostname.toLowerCase())) return null;
  const inPath = /^\/file\/d\/([^/]*)/.exec(pathname)?.[1];
  const id = inPath || (/^\/(open|uc)$/.test(pathname) ? new URLSearchParams(search).get('id') : null);
  return id && DRIVE_ID.test(id) ? id : null;
}

export const driveDownload = (fileId: string): string =>
  `https://drive.usercontent.google.com/download?id=${fileId}&export=download&confirm=t`;

export const drivePreview = (fileId: string): string => `https://${DRIVE_HOST}/file/d/${fileId}/preview`;

export function isDrivePreview(text: string): boolean {
  const address = addressOf(text);
  return address?.hostname === DRIVE_HOST && /^\/file\/d\/[\w-]{10,200}\/preview$/.test(address.pathname);
}

export const DRIVE_TAKEN_DOWN =
  "Google has blocked this Drive file for breaking its Terms of Service, so Drive won't play it for anyone. Nothing in Velmora can get round that. Try another link.";
export const DRIVE_PRIVATE =
  "This Drive file isn't shared. In Drive, set it to Anyone with the link, then paste it again.";
export const DRIVE_MISSING =
  "Drive says this file doesn't exist, or isn't shared. Check the link, and in Drive set it to Anyone with the link.";
export const DRIVE_REFUSED = "Drive won't play this file here. Open it in Drive to see why, or try another link.";

/** Why Drive doesn't show a file. `tos` is its own notice that the file broke the terms. */
export function driveRefusal({ tos, signIn, status }: { tos?: boolean; signIn?: boolean; status?: number }): string {
  // The order decides when several facts hold: signIn with status 404 gives DRIVE_PRIVATE, and no
  // facts at all give DRIVE_REFUSED.
  if (tos) return DRIVE_TAKEN_DOWN;
  if (signIn || status === 401) return DRIVE_PRIVATE;
  return status === 404 || status === 410 ? DRIVE_MISSING : DRIVE_REFUSED;
}
