import { appendFileSync, existsSync, readFileSync } from 'node:fs';
import { writeOwnFile } from './ownFile';

export type Mail = { to: string; subject: string; text: string; code: string | null; at: string };

const KEPT = 500;

/** E-mails can't leave the machine; they are kept here, newest first, for people and tests to read. */
export function createMailbox(file: string | null = null) {
  const mails = file === null ? [] : readMails(file);
  return {
    async deliver(mail: Omit<Mail, 'at'>) {
      const kept: Mail = { ...mail, at: new Date().toISOString() };
      // One short write, so that mails stand in the order in which they came, even after a killed process.
      if (file !== null) appendFileSync(file, `${JSON.stringify(kept)}\n`, { mode: 0o600 });
      mails.unshift(kept);
      mails.length = Math.min(mails.length, KEPT);
    },
    list: async (to?: string) => (to === undefined ? [...mails] : mails.filter((mail) => sameAddress(mail.to, to))),
  };
}

export type Mailbox = ReturnType<typeof createMailbox>;

const sameAddress = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase();

/** The last mails of a file, one a line, and shortens the file to them. A line that was cut off is left out. */
function readMails(file: string): Mail[] {
  if (!existsSync(file)) return [];
  const mails = readFileSync(file, 'utf8')
    .split('\n')
    .flatMap((line) => {
      try {
        return [JSON.parse(line) as Mail];
      } catch {
        return [];
      }
    })
    .slice(-KEPT);
  writeOwnFile(file, mails.map((mail) => `${JSON.stringify(mail)}\n`).join(''));
  return mails.reverse();
}
