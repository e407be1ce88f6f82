/*
 * Reads the JSON bodies of storage requests and refuses, as a bad request, fields of the wrong
 * type. The other readers take their fields from what readBody returns or calls it themselves.
 */
import type { Call } from '../http';
import type { Listing } from './objects';
import { badRequest } from './refusals';

type Body = Record<string, unknown>;

export async function readBody(call: Call): Promise<Body> {
  const body = await call.json();
  if (typeof body !== 'object' || body === null) throw badRequest('body must be object');
  return body as Body;
}

export function readLifetime({ expiresIn }: Body): number {
  // The check comes before rounding down, so 0.5 is refused and can't become 0, while 1.9 gives 1.
  if (typeof expiresIn !== 'number' || !(expiresIn >= 1)) throw badRequest('body/expiresIn must be >= 1');
  return Math.floor(expiresIn);
}

export function readNames(body: Body, field: string): string[] {
  const names = body[field];
  if (!Array.isArray(names) || !names.every((name) => typeof name === 'string')) {
    throw badRequest(`body/${field} must be array of string`);
  }
  if (names.length === 0) throw badRequest(`body/${field} must NOT have fewer than 1 items`);
  return names;
}

export async function readListing(call: Call): Promise<Listing> {
  // Defaults stand in only for fields that are left out; a null prefix or limit is refused.
  const { prefix = '', search = '', limit = 100, offset = 0, sortBy } = await readBody(call);
  const { column, order } = (sortBy ?? {}) as { column?: unknown; order?: unknown };
  if (typeof prefix !== 'string' || typeof search !== 'string') throw badRequest('body/prefix must be string');
  if (!Number.isSafeInteger(limit) || !Number.isSafeInteger(offset)) throw badRequest('body/limit must be integer');
  // The prefix /a/b/ becomes a/b/, while an empty one or a lone slash stays empty and gets no
  // slash.
  const folder = prefix.replace(/^\/+|\/+$/g, '');
  return {
    prefix: folder && `${folder}/`,
    search,
    limit: limit as number,
    offset: offset as number,
    column: column === 'created_at' || column === 'updated_at' || column === 'last_accessed_at' ? column : 'name',
    descending: order === 'desc',
  };
}
