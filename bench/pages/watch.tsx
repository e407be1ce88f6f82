/*
 * Counts component renders for each time report of a playing film, once beside sixty history
 * entries and once beside none. Each run shows the room, waits until it is handed out and has
 * settled, then feeds it twenty reports through the player's own events and divides the renders by
 * twenty.
 */
import type { WatchHistoryEntry } from '@/watch/data/sessions';
import type { WatchRoom } from '@/watch/room/watchRoom';
import { countDrawn } from './countDrawn';

/**
 * The number is padded to eleven characters, the length of a YouTube id: film(7) gets ten
 * underscores and a 7, so each entry has its own id.
 */
const film = (n: number) =>
  ({ source: 'youtube', videoId: String(n).padStart(11, '_'), url: null, title: `Film ${n}` }) as const;

const entry = (n: number): WatchHistoryEntry => ({
  id: String(n),
  userId: 'noor',
  item: film(n),
  position: n,
  duration: 600,
  together: true,
  finished: false,
  updatedAt: 1,
  thumbnail: null,
  sourceName: 'YouTube',
  aloneAt: 1,
  togetherAt: 1,
});

const REPORTS = 20;

/** How many components are drawn for each report of where a film is that stands, beside so many things in the history. */
export async function measure() {
  const drawnIn = countDrawn();
  const { DrawnRoom } = await import('@/watch/screen/drawnRoom.fake');
  const { show } = await import('@/testing/stage');
  const opened = { key: 1, item: film(0), start: 0, show: { kind: 'checking' } } as const;

  async function drawnWith(things: number) {
    const history = Array.from({ length: things }, (_, i) => entry(i));
    const parts = { opened, history, segment: 'history', ready: true, duration: 600 } as const;
    const begun = Promise.withResolvers<WatchRoom>();
    const release = show(<DrawnRoom parts={parts} onRoom={begun.resolve} />);
    const room = await begun.promise;
    await new Promise((done) => setTimeout(done, 1_500)); // until nothing moves
    const drawn = await drawnIn(async () => {
      for (let at = 1; at <= REPORTS; at++) {
        room.playerEvents.onTime(at, 600);
        // The pause lets React draw each report by itself; sent in one go, several could be merged
        // into one drawing and the count would drop.
        await new Promise((done) => setTimeout(done, 30));
      }
    });
    // The last report is at second 20, so the position must end there. Reports that never arrived
    // would otherwise look like very cheap ones.
    if (room.position.get() !== REPORTS) throw new Error('The reports changed nothing');
    release();
    return drawn / REPORTS;
  }
  return { many: await drawnWith(60), none: await drawnWith(0) };
}
