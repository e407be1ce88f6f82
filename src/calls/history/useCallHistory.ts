/*
 * Keeps the past calls for one filter up to date from several sides: a first page on focus and
 * whenever the phone is online, older pages on request, new calls from the live feed, and another
 * read shortly after a call ends. They all write into one `held` state that carries the user and
 * filter it belongs to, so rows of an earlier choice aren't shown under the current one. Reading
 * waits until the rooms are known, because couples' rooms are left out by id.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { isCouple, notCouple } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { useCalls } from '../CallContext';
import { type CallEntry, inFilter, mergeCalls, withFirstPage } from '../callEntries';
import { callView } from '../callView';
import { CALL_PAGE, type CallFilter, heardRooms, listCalls, onCallLine } from './callLines';

const AFTER_CALL_MS = 2_500;
const UNREAD = "We couldn't load your calls. Try again later.";
/**
 * The filter is applied without names, so `callView` gets a lookup that finds none.
 */
const noName = () => null;

/**
 * `rows` is null until something has been read or heard, while an empty list means that there are
 * no calls.
 */
type Held = { key: string; rows: CallEntry[] | null; more: boolean };

/** The calls that pass a filter, a page at a time, with those that come while one looks. */
export function useCallHistory(filter: CallFilter) {
  const me = useAuth().session?.user.id ?? null;
  const { allRooms, loaded, failed } = useRooms();
  const areRoomsKnown = loaded && !failed; // or a couple's calls would pass for others
  // Joined into a string so that it compares equal between renders. A new array each time would
  // make `readFirst` new as well and start another read.
  const left = allRooms
    .filter(isCouple)
    .map(({ id }) => id)
    .join();
  const lastCall = useStore(useCalls().last);
  const key = `${me} ${filter}`;
  const [held, setHeld] = useState<Held>({ key, rows: null, more: false });
  const [isLoadingOlder, setLoadingOlder] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const latest = useRef(0);
  const { rows, more } = held.key === key ? held : { rows: null, more: false };

  const readFirst = useCallback(async () => {
    if (!me || !areRoomsKnown) return;
    // A read that is no longer the newest drops both its result and its failure.
    const mine = ++latest.current;
    try {
      const found = await listCalls(me, filter, { outside: left.split(',').filter(Boolean) });
      if (mine !== latest.current) return;
      // A page that isn't full holds all the calls there are, so it replaces the list. After a
      // full one, rows from older pages may be kept.
      const isFull = found.length >= CALL_PAGE;
      setHeld((now) => {
        const all = isFull && now.key === key ? withFirstPage(now.rows ?? [], found) : found;
        const shown = all.filter(({ log }) => inFilter(callView(log, me, noName), filter));
        // If more rows come out than the 30 just found, older pages were kept and what they said
        // about `more` still holds. The count is taken before filtering.
        return { key, rows: shown, more: all.length > found.length ? now.more : isFull };
      });
      setError(null);
    } catch (failure) {
      if (mine !== latest.current) return;
      report(failure, 'calls.history');
      setError(UNREAD);
    }
  }, [me, areRoomsKnown, filter, left, key]);

  useFocusEffect(useCallback(() => eachTimeOnline(readFirst), [readFirst]));

  // An effect event sees the current filter without being a dependency, so changing the filter
  // doesn't restart the feed.
  const hear = useEffectEvent((entry: CallEntry) => {
    if (!me || !inFilter(callView(entry.log, me, noName), filter)) return;
    setHeld((now) => {
      const [shown, hasMore] = now.key === key ? [now.rows ?? [], now.more] : [[], false];
      return { key, rows: mergeCalls(shown, [entry]), more: hasMore };
    });
  });
  const catchUp = useEffectEvent(() => void readFirst());
  // Empty while the rooms are unknown or there are none, and then no feed is opened.
  const rooms = areRoomsKnown ? heardRooms(allRooms.filter(notCouple).map(({ id }) => id)) : '';
  useEffect(() => {
    if (me && rooms) return onCallLine({ rooms, onCall: (entry) => hear(entry), onGap: () => catchUp() });
  }, [me, rooms]);

  useEffect(() => {
    if (!lastCall) return;
    const timer = setTimeout(() => void readFirst(), AFTER_CALL_MS); // its line is written by then
    return () => clearTimeout(timer);
  }, [lastCall, readFirst]);

  async function readOlder() {
    const last = rows?.at(-1);
    if (!me || !rows || !last || isLoadingOlder) return;
    setLoadingOlder(true);
    setError(null);
    try {
      const found = await listCalls(me, filter, {
        before: last.log.startedAt,
        outside: left.split(',').filter(Boolean),
      });
      // The page starts with the last row again, as `before` includes its time. If it brings
      // nothing else new, asking further would only repeat it, so `more` turns false.
      const isNew = found.some(({ id }) => !rows.some((row) => row.id === id));
      // Adds the page only if the list still holds the row from which it was read, or there could
      // be a gap between them.
      setHeld((now) =>
        now.key === key && now.rows?.some(({ id }) => id === last.id)
          ? { key, rows: mergeCalls(now.rows, found), more: found.length >= CALL_PAGE && isNew }
          : now,
      );
    } catch (failure) {
      report(failure, 'calls.older');
      setError("We couldn't load older calls. Try again.");
    }
    setLoadingOlder(false);
  }

  /** A couple's room can be newer than the list of rooms. Its calls are between two, as those of connections. */
  function isShown({ roomId, log }: CallEntry) {
    // For a room that isn't in the list, only group calls are shown.
    const room = allRooms.find(({ id }) => id === roomId);
    return room ? notCouple(room) : log.group;
  }
  return { me, rows: rows && rows.filter(isShown), more, isLoadingOlder, error: failed ? UNREAD : error, readOlder };
}
