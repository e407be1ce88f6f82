/*
 * Keeps the list of what was watched, saves places, and finds missing titles and pictures. A read
 * of the history goes to `fillOver`, which sends films that lack details to `lookUp`; what that
 * finds goes into `room.details`, and through `fillMine` into the user's own entry, after which
 * the history is read again. `save` writes the user's progress and, where they may, the place of
 * the whole room.
 */
import type { WatchHistoryEntry } from '../data/sessions';
import { itemKey, itemTitle } from '../rules/items';
import { SCREEN_FID } from '../rules/relay';
import type { ItemDetails } from '../rules/scanned';
import type { WatchItem } from '../watch';
import { isControlRefusal } from '../rules/control';
import type { Acts, Core } from './core';
import type { WatchRoomActions } from './watchRoom';

const LOOK_AGAIN_MS = 120_000;
/**
 * Counts films, not entries, in the order in which the rows came. Films after the twelfth aren't
 * looked up from here.
 */
const MOST_LOOKED_UP = 12;

/** What the room has watched, how far everybody got, and what its films are called. */
export function createHistory(room: Core) {
  const { roomId, calls, act, is, me } = room;
  const lookingUp = new Set<string>();
  const lookAgainAt = new Map<string, number>();
  /**
   * The user's entries whose details were filled in. Each once: one that doesn't keep them would be filled for ever.
   */
  const filled = new Set<string>();
  let reads = 0;

  async function reloadHistory() {
    // If a second read starts while the first is under way, `reads` is 2 and the first, holding 1,
    // drops its rows. An older answer can't replace a newer one that way.
    const mine = ++reads;
    try {
      const rows = await calls.readHistory(roomId);
      if (mine !== reads || is.isOver) return; // a later read knows more
      room.history.set(rows);
      fillOver(rows);
    } catch (error) {
      calls.report(error, 'watch.history');
    }
  }

  const mineOf = (rows: readonly WatchHistoryEntry[], key: string) =>
    rows.find(({ userId, item }) => userId === me && itemKey(item) === key);

  function fillOver(rows: readonly WatchHistoryEntry[]) {
    const byKey = new Map<string, WatchHistoryEntry[]>();
    for (const row of rows) byKey.set(itemKey(row.item), [...(byKey.get(itemKey(row.item)) ?? []), row]);
    for (const [key, group] of [...byKey].slice(0, MOST_LOOKED_UP)) {
      const mine = mineOf(group, key);
      // One row may have the title and another the picture; together they are enough to show the
      // film.
      const isBare = !group.some(({ item }) => item.title) || !group.some(({ thumbnail }) => thumbnail);
      // The user's own entry is looked at separately, because it is the one that `fillMine` can
      // complete, even when a partner's row already has the details.
      if (group[0] && (isBare || (mine && !(mine.item.title && mine.sourceName)))) lookUp(group[0].item);
    }
  }

  function lookUp(item: WatchItem) {
    const key = itemKey(item);
    const known = room.details.get().get(key);
    if (known) return void fillMine(item, known);
    if (lookingUp.has(key) || Date.now() < (lookAgainAt.get(key) ?? 0)) return;
    lookingUp.add(key);
    void calls.describeItem(item, roomId).then((details) => {
      lookingUp.delete(key);
      if (is.isOver) return;
      // An answer with neither title nor picture isn't kept, so the film can be asked for again
      // after two minutes. No timer does that; it takes another call.
      if (!details.title && !details.thumbnail) return void lookAgainAt.set(key, Date.now() + LOOK_AGAIN_MS);
      room.details.set(new Map(room.details.get()).set(key, details));
      const opened = room.opened.get();
      // Another film may have been opened during the wait, and a title that is already there
      // stays. Key and start are kept, so this doesn't count as opening the film again.
      if (details.title && opened && itemKey(opened.item) === key && !opened.item.title) {
        room.opened.set({ ...opened, item: { ...opened.item, title: details.title } });
      }
      void fillMine(item, details);
    });
  }

  async function fillMine(item: WatchItem, { title, thumbnail, sourceName }: ItemDetails) {
    const key = itemKey(item);
    const mine = mineOf(room.history.get() ?? [], key);
    if (!mine || filled.has(key)) return;
    // Holds just what the entry lacks and the details have, so nothing that is already stored is
    // overwritten.
    const patch = {
      ...(!mine.item.title && title && { title }),
      ...(!mine.thumbnail && thumbnail && { thumbnail }),
      ...(!mine.sourceName && sourceName && { sourceName }),
    };
    if (Object.keys(patch).length === 0) return;
    // Marked before the write, because the reload below comes back here through `fillOver` and
    // `lookUp`. If the entry still lacked something, the two would call each other without end.
    filled.add(key);
    try {
      await calls.fillDetails(roomId, item, patch);
      await reloadHistory();
    } catch (error) {
      filled.delete(key);
      lookAgainAt.set(key, Date.now() + LOOK_AGAIN_MS);
      calls.report(error, 'watch.fill');
    }
  }

  /** What another phone shows, and a page that the user hasn't agreed to, isn't what they watch. */
  function isWatched(): boolean {
    const relay = room.relay.get();
    const show = room.opened.get()?.show.kind;
    const isElsewhere = relay.role === 'viewer' && relay.fid === SCREEN_FID;
    // A film that was opened but neither played nor moved doesn't count, so just looking at it
    // overwrites no stored place.
    return is.touched && !isElsewhere && show !== 'checking' && show !== 'consent';
  }

  async function save(paused: boolean, leaving = false) {
    const opened = room.opened.get();
    if (!opened || !isWatched()) return;
    is.lastSaveMs = Date.now();
    const together = room.isTogether();
    const position = room.isLive() ? 0 : room.position.get(); // nobody goes on from there later
    const place = { item: opened.item, position, duration: room.duration.get() };
    // Somebody who leaves while others are here stores their own progress only; the last one to
    // leave also stores the room's place. The history isn't read again on leaving, since the room
    // is about to be over.
    const saving = [
      calls.saveProgress(roomId, { ...place, together }).then(
        () => (leaving ? undefined : reloadHistory()),
        (error: unknown) => calls.report(error, 'watch.progress'),
      ),
    ];
    // whoever leaves doesn't stop those who go on
    if (together && room.mayControl.get() && !(leaving && room.othersHere())) {
      saving.push(
        calls.saveSession(roomId, { ...place, paused }).catch((error: unknown) => {
          if (isControlRefusal(error)) act.refused(error);
          else calls.report(error, 'watch.save');
        }),
      );
    }
    // Each write deals with its own failure, so one that fails neither stops the other nor makes
    // `save` reject.
    await Promise.all(saving);
  }

  const titleOf = (item: WatchItem): string =>
    item.title || room.details.get().get(itemKey(item))?.title || itemTitle(item);

  const actions: Pick<WatchRoomActions, 'reloadHistory' | 'forget' | 'leftOffOf' | 'titleOf'> = {
    reloadHistory,
    titleOf,
    leftOffOf: (rows) => rows.some(({ userId, finished }) => userId === me && !finished),
    async forget(entryId) {
      try {
        await calls.forget(entryId);
        await reloadHistory();
      } catch (error) {
        calls.report(error, 'watch.forget');
      }
    },
  };

  // Adds to the shared object instead of replacing it, since the parts took hold of it when they
  // were created. For the same reason `act` may be called only once they have all been made.
  Object.assign(act, { reloadHistory, save, lookUp, titleOf } satisfies Partial<Acts>);
  return actions;
}
