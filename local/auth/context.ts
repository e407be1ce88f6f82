import { createHmac, timingSafeEqual } from 'node:crypto';
import type { Queryable } from '../database/database';
import { Refusal } from '../http';
import type { Ground } from '../service';

/** What every part of the auth service works with. */
export type Context = Ground & {
  /** In milliseconds. */
  now(): number;
  /** Where Google publishes the keys that it signs with. */
  googleKeys: string;
};

/** The time as Postgres reads it, some seconds from now. */
export const timeIn = (context: Context, seconds = 0) => new Date(context.now() + seconds * 1000).toISOString();

/** A hash that only this backend can make, so that a stolen table can't be searched for codes or addresses. */
export const seal = (context: Context, text: string) =>
  createHmac('sha256', context.secret).update(`auth:${text}`).digest('base64url');

export function isSealOf(context: Context, text: string, given: string): boolean {
  const due = Buffer.from(seal(context, text));
  const got = Buffer.from(given);
  return due.length === got.length && timingSafeEqual(due, got);
}

export const refusal = (status: number, code: string, message: string, more: object = {}) =>
  new Refusal({ status, body: { code, message, ...more } });

/** The first row of a statement that always answers one. */
export async function oneRow<Row>(db: Queryable, sql: string, values: readonly unknown[]): Promise<Row> {
  const [row] = (await db.query<Row>(sql, values)).rows;
  if (row === undefined) throw new Error('a statement that answers a row answered none');
  return row;
}
