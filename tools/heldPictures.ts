import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

const NOTES = join('.local', 'pictures.json');
/** What every picture is drawn and checked with, and what these import. */
const COMMON = [
  'package-lock.json',
  'tools/patches.mjs',
  'vitest.config.mts',
  'tools/eachFile.ts',
  'src/testing/sharedPage.ts',
  'src/testing/checkLooks.tsx',
];
const ENDINGS = ['.web.tsx', '.web.ts', '.tsx', '.ts', '.js', '/index.ts', '/index.tsx'];
const IMPORTS = /(?:\bfrom\s*|\bimport\s*\(?\s*|\brequire\(\s*)'([^'\n]+)'/g;

/** Pictures are drawn again only when something that they import has changed since they last held. */
export function createHeldPictures(root = '.') {
  const contents = new Map<string, { hash: string; imports: string[] }>();
  const isFile = (path: string) => existsSync(path) && statSync(path).isFile();

  /** The file that an import leads to; null for a package, which the lock file tells of. */
  function found(from: string, name: string): string | null {
    const path = name.startsWith('@/') ? join(root, 'src', name.slice(2)) : join(dirname(from), name);
    if (!name.startsWith('@/') && !name.startsWith('.')) return null;
    return [...ENDINGS.map((ending) => path + ending), path].find(isFile) ?? null;
  }

  function read(file: string) {
    const known = contents.get(file);
    if (known) return known;
    const bytes = readFileSync(file);
    const names = /\.(m?tsx?|js)$/.test(file) ? [...bytes.toString().matchAll(IMPORTS)] : [];
    const imports = names.flatMap(([, name = '']) => found(file, name) ?? []);
    const made = { hash: createHash('sha1').update(bytes).digest('base64'), imports };
    contents.set(file, made);
    return made;
  }

  /** Of a file and all that it leads to. */
  function stampOf(file: string): string {
    const reached = new Set([file, ...COMMON.map((each) => join(root, each)).filter(isFile)]);
    for (const each of reached) for (const next of read(each).imports) reached.add(next);
    const hash = createHash('sha1');
    for (const each of [...reached].sort()) hash.update(each).update(read(each).hash);
    return hash.digest('base64');
  }

  const pictures = readdirSync(join(root, 'src'), { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.look.tsx'))
    .map((file) => join(root, 'src', file));
  const stamps = new Map(pictures.map((file) => [file, stampOf(file)]));
  const notes = join(root, NOTES);
  const noted: Record<string, string> = isFile(notes) ? JSON.parse(readFileSync(notes, 'utf8')) : {};

  /** The files of pictures that needn't be drawn. */
  const held = pictures.filter((file) => noted[file] === stamps.get(file));
  return {
    held,
    /** Notes that these hold too, as they stood before they were drawn. */
    note(passed: readonly string[]) {
      const sound = pictures.filter((file) => held.includes(file) || passed.includes(file));
      mkdirSync(dirname(notes), { recursive: true });
      writeFileSync(notes, JSON.stringify(Object.fromEntries(sound.map((file) => [file, stamps.get(file)]))));
    },
  };
}
