import { types } from '@electric-sql/pglite';

type Reader = (text: string) => unknown;

const asText: Reader = (text) => text;
const asBoolean: Reader = (text) => text === 't';
const asNumber: Reader = Number;
const asJson: Reader = JSON.parse;
const asWhole: Reader = (text) => (Number.isSafeInteger(Number(text)) ? Number(text) : text);

/** The types that Postgres itself brings along, each with the number of its array type. */
const TYPES: [type: number, array: number, read: Reader][] = [
  [types.BOOL, 1000, asBoolean],
  [types.INT2, 1005, asNumber],
  [types.INT4, 1007, asNumber],
  [types.INT8, 1016, asWhole],
  [types.FLOAT4, 1021, asNumber],
  [types.FLOAT8, 1022, asNumber],
  [types.OID, 1028, asNumber],
  [types.JSON, 199, asJson],
  [types.JSONB, 3807, asJson],
  [types.BYTEA, 1001, asText],
  [types.CHAR, 1002, asText],
  [19, 1003, asText], // name
  [types.TEXT, 1009, asText],
  [types.BPCHAR, 1014, asText],
  [types.VARCHAR, 1015, asText],
  [types.CIDR, 651, asText],
  [types.INET, 1041, asText],
  [types.DATE, 1182, asText],
  [types.TIME, 1183, asText],
  [types.TIMESTAMP, 1115, asText],
  [types.TIMESTAMPTZ, 1185, asText],
  [types.INTERVAL, 1187, asText],
  [types.NUMERIC, 1231, asText],
  [types.TIMETZ, 1270, asText],
  [types.UUID, 2951, asText],
];

/** How the text of a value is read, by the number of its type. A type that is missing here stays text. */
export const READERS: Record<number, Reader> = Object.fromEntries(
  TYPES.flatMap(([type, array, read]) => [
    [type, read],
    [array, (text: string) => types.arrayParser(text, read, array) as unknown],
  ]),
);

/** A value as the text that Postgres reads. */
export function writeValue(value: unknown): string | null {
  if (value === null || value === undefined) return null;
  if (value instanceof Date) return value.toISOString();
  if (value instanceof Uint8Array) return `\\x${Buffer.from(value).toString('hex')}`;
  if (Array.isArray(value)) return `{${value.map(writeItem).join(',')}}`;
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

function writeItem(item: unknown): string {
  const text = writeValue(item);
  if (text === null) return 'NULL';
  return Array.isArray(item) ? text : `"${text.replace(/["\\]/g, '\\$&')}"`;
}

/** Settings of every session, as on a hosted project. */
export const SESSION = { timezone: 'UTC', search_path: 'public,extensions' };

/** A zero character would end the text of a statement early, in the middle of a message to Postgres. */
export function refuseNul(sql: string): void {
  if (!sql.includes('\0')) return;
  throw Object.assign(new Error('invalid byte sequence for encoding "UTF8": 0x00'), { code: '22021' });
}
