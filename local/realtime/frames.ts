import { isRecord } from '../isRecord';

/** What a client says: a text frame is an array of these, broadcasts come in a binary form of their own. */
export type Message = {
  /** Tells one joining of a topic from the next. */
  joinRef: string | null;
  /** Given back in the reply. */
  ref: string | null;
  topic: string;
  event: string;
  payload: Record<string, unknown>;
};

export class BrokenFrame extends Error {}

const BROADCAST_FROM_CLIENT = 3;
const BROADCAST_TO_CLIENT = 4;
const JSON_CONTENT = 1;

export function readFrame(data: Buffer, isBinary: boolean): Message {
  return isBinary ? readBinary(data) : readText(data.toString());
}

function readText(text: string): Message {
  const parts = readJson(text);
  if (!Array.isArray(parts)) throw new BrokenFrame('not an array');
  const [joinRef, ref, topic, event, payload] = parts as unknown[];
  if (typeof topic !== 'string' || typeof event !== 'string') throw new BrokenFrame('no topic or event');
  return { joinRef: asRef(joinRef), ref: asRef(ref), topic, event, payload: asObject(payload) };
}

/** Kind, five lengths and the form of the content, a byte each; then the five texts and the content. */
function readBinary(data: Buffer): Message {
  if (data[0] !== BROADCAST_FROM_CLIENT || data.length < 7) throw new BrokenFrame('unknown binary frame');
  let at = 7;
  const [joinRef, ref, topic, event] = [1, 2, 3, 4, 5].map((place) => {
    const start = at;
    at += data[place] ?? 0;
    return data.toString('latin1', start, at); // the client writes one byte a character
  }) as [string, string, string, string, string];
  if (at > data.length) throw new BrokenFrame('cut short');
  const content = data.subarray(at);
  const payload = data[6] === JSON_CONTENT ? readJson(content.toString()) : content;
  return { joinRef: joinRef || null, ref: ref || null, topic, event: 'broadcast', payload: { event, payload } };
}

export function frame(
  joinRef: string | null,
  ref: string | null,
  topic: string,
  event: string,
  payload: object,
): string {
  return JSON.stringify([joinRef, ref, topic, event, payload]);
}

/** A broadcast as every listener of the topic gets it. Bytes stay bytes. */
export function broadcastFrame(topic: string, event: string, payload: unknown): string | Buffer {
  if (!Buffer.isBuffer(payload)) {
    return frame(null, null, topic, 'broadcast', { type: 'broadcast', event, payload: payload ?? {} });
  }
  const names = [Buffer.from(topic), Buffer.from(event)] as const;
  if (names.some((name) => name.length > 255)) throw new BrokenFrame('topic or event too long');
  return Buffer.concat([Buffer.from([BROADCAST_TO_CLIENT, names[0].length, names[1].length, 0, 0]), ...names, payload]);
}

function readJson(text: string): unknown {
  try {
    return JSON.parse(text) as unknown;
  } catch {
    throw new BrokenFrame('not JSON');
  }
}

const asRef = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : null);

export const asObject = (value: unknown): Record<string, unknown> => (isRecord(value) ? value : {});
