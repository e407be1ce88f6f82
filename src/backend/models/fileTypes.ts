import { extensionOfName, safeFileName } from './fileNames';

/** Every document is uploaded as this, and a type that can't be told counts as it. */
export const DOCUMENT_UPLOAD_TYPE = 'application/octet-stream';

type FileIconKind = keyof typeof ICON_TAG;

const CONTENT_TYPES = new Map(
  Object.entries({
    pdf: 'application/pdf',
    doc: 'application/msword',
    docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    odt: 'application/vnd.oasis.opendocument.text',
    rtf: 'application/rtf',
    txt: 'text/plain',
    md: 'text/markdown',
    csv: 'text/csv',
    xls: 'application/vnd.ms-excel',
    xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    ods: 'application/vnd.oasis.opendocument.spreadsheet',
    ppt: 'application/vnd.ms-powerpoint',
    pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
    odp: 'application/vnd.oasis.opendocument.presentation',
    zip: 'application/zip',
    rar: 'application/vnd.rar',
    '7z': 'application/x-7z-compressed',
    gz: 'application/gzip',
    tar: 'application/x-tar',
    jpg: 'image/jpeg',
    jpeg: 'image/jpeg',
    png: 'image/png',
    webp: 'image/webp',
    gif: 'image/gif',
    heic: 'image/heic',
    heif: 'image/heif',
    mp4: 'video/mp4',
    mov: 'video/quicktime',
    m4v: 'video/x-m4v',
    '3gp': 'video/3gpp',
    webm: 'video/webm',
    mkv: 'video/x-matroska',
    mp3: 'audio/mpeg',
    m4a: 'audio/mp4',
    aac: 'audio/aac',
    wav: 'audio/wav',
    ogg: 'audio/ogg',
    apk: 'application/vnd.android.package-archive',
    json: 'application/json',
    html: 'text/html',
    epub: 'application/epub+zip',
  }),
);

const PHOTO_TYPES = ['image/jpeg', 'image/png', 'image/webp', 'image/heic', 'image/heif'];

const ICON_BY_EXTENSION = new Map<string, FileIconKind>(
  Object.entries({
    pdf: 'pdf',
    doc: 'doc',
    docx: 'doc',
    odt: 'doc',
    rtf: 'doc',
    pages: 'doc',
    xls: 'sheet',
    xlsx: 'sheet',
    ods: 'sheet',
    csv: 'sheet',
    numbers: 'sheet',
    ppt: 'slides',
    pptx: 'slides',
    odp: 'slides',
    key: 'slides',
    txt: 'text',
    md: 'text',
    json: 'text',
    zip: 'archive',
    rar: 'archive',
    '7z': 'archive',
    gz: 'archive',
    tar: 'archive',
    apk: 'app',
  } as const),
);

/** The first that matches a content type decides. */
const ICON_BY_TYPE: readonly [RegExp, FileIconKind][] = [
  [/^application\/pdf$/, 'pdf'],
  [/^image\//, 'image'],
  [/^video\//, 'video'],
  [/^audio\//, 'audio'],
  [/^application\/vnd\.android\.package-archive$/, 'app'],
  [/spreadsheet|excel|csv/, 'sheet'],
  [/presentation|powerpoint/, 'slides'],
  [/wordprocessing|msword|opendocument\.text|rtf/, 'doc'],
  [/zip|rar|7z|tar|gzip|compressed/, 'archive'],
  [/^text\//, 'text'],
];

const ICON_TAG = {
  pdf: 'PDF',
  doc: 'DOC',
  sheet: 'XLS',
  slides: 'PPT',
  text: 'TXT',
  archive: 'ZIP',
  image: 'IMG',
  video: 'VID',
  audio: 'AUD',
  app: 'APK',
  file: 'FILE',
} as const;

/** The type that a picker gave when it says something, else the one that goes with the name. */
export function normaliseMime(type: string | null | undefined, name: string): string {
  const given = (type ?? '').replace(/;.*/s, '').trim().toLowerCase();
  const says = given !== DOCUMENT_UPLOAD_TYPE && given.length <= 127;
  if (says && /^[a-z0-9][a-z0-9.+-]*\/[a-z0-9][a-z0-9.+-]*$/.test(given)) return given;
  return CONTENT_TYPES.get(extensionOfName(name)) ?? DOCUMENT_UPLOAD_TYPE;
}

/** What a phone would open as a web page or install. */
const ACTS = /html|^multipart\/|package-archive/;

/** What a file is opened as that somebody sent: what its name says, which is what people read, before its sender's word. */
export function receivedType(type: string | null | undefined, name: string): string {
  const given = normaliseMime(type, name);
  return CONTENT_TYPES.get(extensionOfName(safeFileName(name))) ?? (ACTS.test(given) ? DOCUMENT_UPLOAD_TYPE : given);
}

/** What a picked document is sent as. */
export function routeDocument(type: string): 'photo' | 'video' | 'file' {
  if (PHOTO_TYPES.includes(type)) return 'photo';
  return type.startsWith('video/') ? 'video' : 'file';
}

/** What a file is drawn as, with the few letters on it. */
export function fileIcon(type: string | null | undefined, name: string): { kind: FileIconKind; tag: string } {
  const given = (type ?? '').toLowerCase();
  const extension = extensionOfName(name);
  const kind = ICON_BY_TYPE.find(([pattern]) => pattern.test(given))?.[1] ?? ICON_BY_EXTENSION.get(extension) ?? 'file';
  const spellsItself = kind !== 'pdf' && extension !== '' && extension.length <= 4;
  return { kind, tag: spellsItself ? extension.toUpperCase() : ICON_TAG[kind] };
}
