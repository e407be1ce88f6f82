/*
 * Renders prepared export lines in two ways, as plain text and as one HTML page with its styles
 * inside. Both writers are generators that begin with the same header and then go through the
 * lines in the order given, so a long chat can be written out without being held as one string.
 * They sort nothing and look nobody up: names, wording and file paths have to be settled in the
 * lines beforehand. Chat text reaches the page through escapeHtml, while the text file takes it
 * unescaped.
 */
import { timeOf } from '@/backend/models/time';
import { clock } from '@/clock';
import { counted } from '@/counted';
import { type Palette, palettes } from '@/design/tokens/palette';
import type { RoomKind } from '@/rooms/room';
import { dayOf, type ExportLine, type ExportMedia, missingWords, NOT_E2E_LINE, stampOf } from './exportLines';

/**
 * withMedia changes just the wording of the header; whether a message links a file depends on its
 * own line. kind matters to the page alone.
 */
type ExportMeta = { title: string; kind: RoomKind; exportedAt: Date; withMedia: boolean };

/** What stands over the messages in both files. */
function header(
  { title, exportedAt, withMedia }: ExportMeta,
  lines: readonly ExportLine[],
  truncated: boolean,
): string[] {
  const media = withMedia ? 'with media in the media folder' : 'without media';
  return [
    `Velmora chat: ${title}`,
    `Exported ${stampOf(exportedAt)}. ${counted(lines.length, 'message')}, ${media}.`,
    'This copy holds what you could see in this chat: nothing from anyone you blocked or who blocked you, and no words of a deleted message.',
    ...(truncated ? ['Only the newest 20,000 messages are in this copy.'] : []),
    NOT_E2E_LINE,
  ];
}

/** The chat as plain text, line by line. */
export function* chatText(meta: ExportMeta, lines: readonly ExportLine[], truncated = false): Iterable<string> {
  yield* header(meta, lines, truncated);
  yield '';
  for (const { createdAt, who, text, media } of lines) {
    // A file in the archive is told by its path and a missing one by its reason, as in "Photo (not
    // included: no longer available to you)".
    const words = media ? `${text} (${media.file ?? missingWords(media.missing)})` : text;
    // Further lines of a message are indented by four spaces, so one that reads like "[07/03/2025,
    // 09:01] You: ..." can't pass for an entry of its own.
    yield `[${stampOf(createdAt)}] ${who === null ? '' : `${who}: `}${words.replaceAll(/\r?\n/g, '\n    ')}`;
  }
}

/** The chat as a page that any browser shows, line by line. */
export function* chatHtml(meta: ExportMeta, lines: readonly ExportLine[], truncated = false): Iterable<string> {
  // The header's first entry becomes the page title and the others become notes, so the title has
  // to stay first in header.
  const [title = '', ...notes] = header(meta, lines, truncated);
  // In these chats the reader's own messages carry a name too; elsewhere the side and colour of
  // the bubble tell them apart.
  const isGroup = meta.kind === 'friends' || meta.kind === 'family';
  yield* [
    '<!doctype html>',
    '<html lang="en"><head><meta charset="utf-8">',
    '<meta name="viewport" content="width=device-width,initial-scale=1">',
    `<title>${escapeHtml(title)}</title>`,
    `<style>${css()}</style></head><body><main>`,
    `<h1>${escapeHtml(meta.title)}</h1>`,
    ...notes.map((note) => `<p class="note">${escapeHtml(note)}</p>`),
  ];
  // Starts empty, and dayOf doesn't return an empty string, so the first message gets a heading.
  let day = '';
  for (const line of lines) {
    const next = dayOf(line.createdAt);
    // Compares with the line before and nothing else, so the lines must be sorted by time or a day
    // would get several headings.
    if (next !== day) yield `<div class="day">${escapeHtml(next)}</div>`;
    day = next;
    yield lineHtml(line, isGroup);
  }
  yield '</main></body></html>';
}

function lineHtml({ createdAt, who, mine, text, deleted, media }: ExportLine, isGroup: boolean): string {
  const date = new Date(timeOf(createdAt));
  // An unreadable date leaves the time empty; the message still appears, under "Undated".
  const time = Number.isNaN(date.getTime()) ? '' : clock(date.getHours(), date.getMinutes());
  // What the app says has no sender, so it returns here without a name, a side or media.
  if (who === null) return `<div class="m app">${escapeHtml(text)} · ${escapeHtml(time)}</div>`;
  return [
    `<div class="m${mine ? ' mine' : ''}">`,
    isGroup || !mine ? `<div class="who">${escapeHtml(who)}</div>` : '',
    `<div class="body${deleted ? ' gone' : ''}">${escapeHtml(text)}</div>`,
    media ? mediaHtml(media, who) : '',
    `<div class="t">${escapeHtml(time)}</div></div>`,
  ].join('');
}

function mediaHtml(media: ExportMedia, who: string): string {
  if (media.file === null) return `<div class="gone">${escapeHtml(missingWords(media.missing))}</div>`;
  // The path is relative, so the links work as long as the page lies beside the media folder.
  const file = escapeHtml(media.file);
  const link = `<a href="${file}">${file}</a>`;
  // A photo is its own link. The players get a plain link as well, which reaches the file even
  // where the browser can't play it.
  switch (media.kind) {
    case 'photo':
      return `<a href="${file}"><img src="${file}" alt="Photo from ${escapeHtml(who)}" loading="lazy"></a>`;
    case 'video':
      return `<video controls preload="none" src="${file}"></video>${link}`;
    case 'voice':
      return `<audio controls preload="none" src="${file}"></audio>${link}`;
    case 'file':
      return link;
  }
}

const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

/**
 * One pass over the text, so the & of a new entity isn't escaped again: "<b>&" becomes
 * "&lt;b&gt;&amp;". Quotes belong to the set because results also stand inside quoted attributes.
 * A sign added to the pattern needs an entry in ENTITIES, or it passes unchanged.
 */
const escapeHtml = (text: string): string => text.replaceAll(/[&<>"']/g, (sign) => ENTITIES[sign] ?? sign);

/** The page's colours by their names in the app. */
const COLOURS: readonly [name: string, key: keyof Palette][] = [
  ['page', 'bg.page'],
  ['raised', 'bg.raised'],
  ['sunken', 'bg.sunken'],
  ['text', 'text.primary'],
  ['muted', 'text.muted'],
  ['faint', 'text.faint'],
  ['rule', 'rule'],
  ['accent', 'gold'],
  ['accent-text', 'gold.text'],
  ['mine', 'gold.wash'],
  ['mine-rule', 'gold.wash.rule'],
];

/** The browser's own links and players go by the scheme. */
const colours = (theme: 'light' | 'dark'): string =>
  `:root{color-scheme:${theme};${COLOURS.map(([name, key]) => `--${name}:${palettes[theme][key]}`).join(';')}}`;

/**
 * The dark colours must follow the light ones: both set the same variables on :root, and the later
 * rule wins. pre-wrap on the body keeps a message's line breaks, which HTML would otherwise fold
 * into spaces. The result goes into the page unescaped, so no chat text may enter it.
 */
const css = (): string =>
  [
    colours('light'),
    `@media (prefers-color-scheme:dark){${colours('dark')}}`,
    '*{box-sizing:border-box}',
    'body{margin:0;background:var(--page);color:var(--text);font:15px/1.45 system-ui,-apple-system,"Segoe UI",Roboto,sans-serif}',
    'main{max-width:720px;margin:0 auto;padding:16px 22px 26px}',
    'h1{font-size:22px;font-weight:600;margin:0}',
    '.note{color:var(--muted);font-size:13px;margin:6px 0}',
    '.day{color:var(--faint);font-size:12px;text-align:center;margin:16px 0 9px;font-variant-numeric:tabular-nums}',
    '.m{max-width:82%;margin:6px 0;padding:9px 11px;border:1px solid var(--rule);border-radius:18px;background:var(--raised);overflow-wrap:anywhere}',
    '.m.mine{margin-left:auto;background:var(--mine);border-color:var(--mine-rule)}',
    '.m.app{max-width:none;text-align:center;background:transparent;border:0;color:var(--muted);font-size:13px}',
    '.who{font-weight:600;font-size:13px;color:var(--accent-text)}',
    '.t{color:var(--faint);font-size:11px;text-align:right;font-variant-numeric:tabular-nums}',
    '.gone{color:var(--muted);font-style:normal}',
    '.body{white-space:pre-wrap}',
    'img{display:block;max-width:100%;border-radius:12px;margin-top:6px}',
    'audio{display:block;width:100%;margin-top:6px}',
    'video{display:block;max-width:100%;border-radius:12px;margin-top:6px}',
  ].join('\n');
