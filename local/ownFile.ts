import { renameSync, writeFileSync } from 'node:fs';

/** Writes a file that only its owner can read: whole or not at all, should the process be killed right now. */
export function writeOwnFile(file: string, text: string): void {
  writeFileSync(`${file}.new`, text, { mode: 0o600 });
  renameSync(`${file}.new`, file);
}
