import { isOver } from '@/calls/session/callPhase';
import type { CallState } from '@/calls/session/callState';

/** The least time between the starts of two checks. */
export const CHECK_EVERY_MS = 600_000;
/** The least time away after which a return may restart the app. */
export const RESTART_AWAY_MS = 60_000;

type Look = { enabled: boolean; busy: boolean; online: boolean | null; lastAt: number | null; now: number };

/** Where the network can't be told, it is worth a try. */
export const shouldCheck = ({ enabled, busy, online, lastAt, now }: Look): boolean =>
  enabled && !busy && online !== false && (lastAt === null || now - lastAt >= CHECK_EVERY_MS);

export const callInTheWay = (state: Pick<CallState, 'phase'> | null, incoming: boolean, answering: boolean): boolean =>
  incoming || answering || (state !== null && state.phase !== 'idle' && !isOver(state.phase));

type Return = { pending: boolean; awayMs: number | null; busy: boolean };

export const restartOnReturn = ({ pending, awayMs, busy }: Return): boolean =>
  pending && !busy && awayMs !== null && awayMs >= RESTART_AWAY_MS;

const TABS = ['/sky', '/signals', '/us', '/shared', '/you'];

/** Screens that look the same after a restart. A chat keeps what was being written; forms don't. */
export const survivesRestart = (path: string): boolean => TABS.includes(path) || /^\/thread\/[^/]+$/.test(path);

type Note = { kicker: string; title: string; action: string | null };

export function updateNote(pending: boolean, call: boolean): Note | null {
  if (!pending) return null;
  const kicker = 'Update ready';
  return call
    ? {
        kicker,
        title: 'A newer Velmora is ready. It starts after your call, next time you open the app.',
        action: null,
      }
    : {
        kicker,
        title: 'A newer Velmora is ready. It starts next time you open the app.',
        action: 'Restart now',
      };
}

const OFFLINE = /network|offline|unreachable|unable to resolve host|failed to connect|timed? ?out/i;

export function isOfflineError(error: unknown): boolean {
  const { message } = Object(error) as { message?: unknown };
  return OFFLINE.test(String(message ?? error));
}
