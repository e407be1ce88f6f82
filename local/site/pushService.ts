import { PassThrough, type Readable } from 'node:stream';
import { asCaller, SERVICE } from '../database/caller';
import type { Database } from '../database/database';

const EVERY_MS = 200; // a ring can't wait

type Due = {
  id: string;
  token: string;
  tag: string | null;
  channel: string | null;
  title: string;
  body: string | null;
  data: object;
};

/**
 * What the push service of phones is to phones, this is to the pages that the backend serves. A page listens under a token
 * of its own. Pushes for tokens that nobody listens under wait, as they do for a phone that is switched off.
 */
export function createPushService(db: Database, log: (message: string, error: unknown) => void) {
  const pages = new Map<string, Set<PassThrough>>();
  let timer: ReturnType<typeof setInterval> | undefined;
  let running: Promise<void> | null = null;

  async function deliver() {
    await asCaller(db, SERVICE, async (tx) => {
      const { rows } = await tx.query<Due>('select * from public.claim_pushes(p_tokens => $1)', [[...pages.keys()]]);
      if (rows.length === 0) return;
      for (const push of rows) for (const page of pages.get(push.token) ?? []) page.write(eventOf(push));
      await tx.query('select public.finish_pushes($1, $2)', [rows.map(({ id }) => id), []]);
    });
  }

  function hangUp() {
    for (const page of [...pages.values()].flatMap((those) => [...those])) page.end();
  }

  return {
    /** A stream of events for the page with this token; null before the migrations have brought pushes. */
    async listen(token: string): Promise<Readable | null> {
      const { rows } = await db.query(`select where to_regproc('public.claim_pushes') is not null`);
      if (rows.length === 0) return null;
      const page = new PassThrough();
      page.write('retry: 1000\n\n');
      pages.set(token, (pages.get(token) ?? new Set()).add(page));
      page.once('close', () => {
        pages.get(token)?.delete(page);
        if (pages.get(token)?.size === 0) pages.delete(token);
        if (pages.size > 0) return;
        clearInterval(timer);
        timer = undefined;
      });
      timer ??= setInterval(() => {
        running ??= deliver()
          .catch((error: unknown) => {
            log('pushes could not be delivered', error);
            hangUp(); // the pages call again
          })
          .finally(() => (running = null));
      }, EVERY_MS);
      return page;
    },
    async stop() {
      clearInterval(timer);
      hangUp();
      await running;
    },
  };
}

export type PushService = ReturnType<typeof createPushService>;

/** A push as the page shows it. One with the tag of an earlier one takes its place, and one without a channel shows nothing. */
function eventOf({ id, tag, channel, title, body, data }: Due): string {
  const shown = channel === null ? { title: null, body: null } : { title, body };
  return `data: ${JSON.stringify({ id: tag ?? `push-${id}`, at: Date.now(), ...shown, data })}\n\n`;
}
