import type { Caller } from '../database/caller';
import type { SqlError } from '../database/database';
import { Refusal, type Answer } from '../http';

/** A refusal of the service itself, in the form that clients read. */
export function refusal(
  status: number,
  code: string,
  message: string,
  details: string | null = null,
  hint: string | null = null,
) {
  return new Refusal({ status, body: { code, message, details, hint } });
}

/** What Postgres refused, with the status that its code stands for. */
export function answerOf({ code, message, detail, hint }: SqlError, caller: Caller): Answer {
  const status = code === '42501' && caller.role === 'anon' ? 401 : statusOf(code);
  return { status, body: { code, message, details: detail ?? null, hint: hint ?? null } };
}

const STATUSES: [RegExp, number][] = [
  [/^(23503|23505)$/, 409],
  [/^(0L|0P|28|42501)/, 403],
  [/^(42883|42P01)$/, 404],
  [/^25006$/, 405],
  [/^P0001$/, 400],
  [/^(08|53(?!400)|57P01)/, 503],
  [/^(09|25|2D|38|39|3B|40|53400|54|55|57|58|F0|HV|P0|XX|21000|42P17)/, 500],
];

function statusOf(code: string): number {
  const own = /^PT([2-5]\d\d)$/.exec(code)?.[1]; // a procedure may choose the status
  if (own) return Number(own);
  if (code.startsWith('PT')) return 500;
  return STATUSES.find(([pattern]) => pattern.test(code))?.[1] ?? 400;
}
