import type { Call } from '../http';
import { isRecord } from '../isRecord';
import { refusal } from './context';

export type Body = Record<string, unknown>;

/** An identity token is the longest thing that anybody has to send. */
const LONGEST_BODY = 64 * 1024;

export async function readBody(call: Call): Promise<Body> {
  const text = (await call.bytes(LONGEST_BODY)).toString();
  try {
    const body: unknown = JSON.parse(text);
    if (isRecord(body)) return body;
  } catch {
    // answered below, like JSON that is no object
  }
  throw refusal(400, 'bad_json', 'Could not parse request body as JSON');
}

const wrongKind = (key: string, kind: string) =>
  refusal(400, 'bad_json', `Could not parse request body as JSON: ${key} should be ${kind}`);

/** A text of the body, empty when it is left out. */
export function textOf(body: Body, key: string): string {
  const value = body[key] ?? '';
  if (typeof value !== 'string') throw wrongKind(key, 'a text');
  return value;
}

export function flagOf(body: Body, key: string, otherwise: boolean): boolean {
  const value = body[key] ?? otherwise;
  if (typeof value !== 'boolean') throw wrongKind(key, 'true or false');
  return value;
}

/** What the app wants to keep about the person. */
export function dataOf(body: Body): Body {
  const value = body.data ?? {};
  if (!isRecord(value)) throw wrongKind('data', 'an object');
  return withinLimit(value);
}

/** Metadata travels in every token, and requests with a longer header than a server takes would all fail. */
export function withinLimit(data: Body): Body {
  if (Buffer.byteLength(JSON.stringify(data)) <= 8192) return data;
  throw refusal(400, 'validation_failed', 'User metadata should be at most 8192 bytes long');
}

const ADDRESS =
  /^[a-z0-9.!#$%&'*+/=?^_`{|}~-]{1,64}@[a-z0-9]([a-z0-9-]{0,61}[a-z0-9])?(\.[a-z0-9]([a-z0-9-]{0,61}[a-z0-9])?)+$/;

/** The e-mail address of the body, in lower case. `missing` is what to say when there is none. */
export function emailOf(body: Body, missing = 'An email address is required'): string {
  const email = textOf(body, 'email').toLowerCase();
  if (email === '') {
    if (textOf(body, 'phone') !== '') throw refusal(400, 'phone_provider_disabled', 'Phone logins are disabled');
    throw refusal(400, 'validation_failed', missing);
  }
  if (email.length > 255) throw refusal(400, 'validation_failed', 'An email address is too long');
  if (!ADDRESS.test(email)) {
    throw refusal(400, 'validation_failed', 'Unable to validate email address: invalid format');
  }
  return email;
}
