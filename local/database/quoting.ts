import { Refusal } from '../http';

/** A name as SQL: always in quotes, so that it can only ever be a name. */
export const quoteName = (name: string) => `"${checked(name).replaceAll('"', '""')}"`;

/** A text as SQL. Its type is open, so Postgres reads it as whatever stands beside it. */
export function quoteText(text: string): string {
  const quoted = `'${checked(text).replaceAll("'", "''")}'`;
  return text.includes('\\') ? ` E${quoted.replaceAll('\\', '\\\\')}` : quoted;
}

/** A zero character would end the whole statement in the middle. Postgres knows none, so its own refusal fits. */
function checked(text: string): string {
  if (!text.includes('\0')) return text;
  const message = 'invalid byte sequence for encoding "UTF8": 0x00';
  throw new Refusal({ status: 400, body: { code: '22021', message, details: null, hint: null } });
}
