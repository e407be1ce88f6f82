import { inWrittenOrder } from '@/writtenOrder';
import { formatBytes } from './sizes';

/** Characters of a stored file name. */
const FILE_NAME_MAX = 255;

const baseOf = (name: string): string => name.slice(Math.max(name.lastIndexOf('/'), name.lastIndexOf('\\')) + 1);

/** The extension in small letters, or nothing. A name that only begins or ends with a dot has none. */
export function extensionOfName(name: string): string {
  const base = baseOf(name);
  const dot = base.lastIndexOf('.');
  return dot > 0 ? base.slice(dot + 1).toLowerCase() : '';
}

/** A name that can be stored and shown, whatever the picker gave. */
export function safeFileName(name: string | null | undefined): string {
  const safe = [...baseOf(inWrittenOrder(name ?? ''))]
    .filter((character) => character >= ' ' && character !== '\x7f') // no control characters
    .join('')
    .trim();
  if (safe === '' || safe === '.' || safe === '..') return 'File';
  const characters = [...safe];
  if (characters.length <= FILE_NAME_MAX) return safe;
  const suffix = suffixOf(safe, FILE_NAME_MAX - 2);
  return characters.slice(0, FILE_NAME_MAX - [...suffix].length).join('') + suffix;
}

/** An extension that is safe in a storage path. */
export const storageExtension = (name: string): string =>
  extensionOfName(name)
    .replace(/[^a-z0-9]/g, '')
    .slice(0, 8) || 'bin';

/** The name shortened in the middle, so that its extension still shows. */
export function displayFileName(name: string, most = 32): string {
  const characters = [...name];
  if (characters.length <= most) return name;
  const suffix = suffixOf(name, 6);
  const stem = characters.slice(0, characters.length - [...suffix].length);
  return `${stem.slice(0, Math.max(1, most - [...suffix].length - 1)).join('')}…${suffix}`;
}

/** The extension with its dot, or nothing when there is none or a longer one. */
function suffixOf(name: string, longest: number): string {
  const extension = extensionOfName(name);
  return extension && [...extension].length <= longest ? `.${extension}` : '';
}

/** A document as it is spoken. */
export function fileLabel(name: string, size: number | null | undefined): string {
  const bytes = size ? formatBytes(size) : '';
  return bytes ? `Document, ${name}, ${bytes}` : `Document, ${name}`;
}
