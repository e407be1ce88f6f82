import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { report } from '@/backend/client/report';
import { isCouple } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { useCalls } from '../CallContext';
import { type CallEntry, inFilter, mergeCalls } from '../callEntries';
import { callView } from '../callView';
import { CALL_PAGE, type CallFilter, listCalls, onCallLine } from './callLines';

const AFTER_CALL_MS = 2_500;
const noName = () => null;

type Held = { key: string; rows: CallEntry[] | null; more: boolean };

/** The calls that pass a filter, a page at a time, with those that come while one looks. */
export function useCallHistory(filter: CallFilter) {
  const me = useAuth().session?.user.id ?? null;
  const couples = useRooms().allRooms.filter(isCouple);
  const left = couples.map(({ id }) => id).join();
  const lastCall = useStore(useCalls().last);
  const key = `${me} ${filter}`;
  const [held, setHeld] = useState<Held>({ key, rows: null, more: false });
  const [isLoadingOlder, setLoadingOlder] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const latest = useRef(0);
  const { rows, more } = held.key === key ? held : { rows: null, more: false };

  const readFirst = useCallback(async () => {
    if (!me) return;
    const mine = ++latest.current;
    try {
      const found = await listCalls(me, filter, { outside: left.split(',').filter(Boolean) });
      if (mine !== latest.current) return;
      const shown = found.filter(({ log }) => inFilter(callView(log, me, noName), filter));
      setHeld({ key, rows: shown, more: found.length >= CALL_PAGE });
      setError(null);
    } catch (failure) {
      if (mine !== latest.current) return;
      report(failure, 'calls.history');
      setError("We couldn't load your calls. Try again later.");
    }
  }, [me, filter, left, key]);

  useFocusEffect(useCallback(() => void readFirst(), [readFirst]));

  useEffect(() => {
    if (!me) return;
    return onCallLine({
      onCall(entry) {
        if (left.includes(entry.roomId) || !inFilter(callView(entry.log, me, noName), filter)) return;
        setHeld((now) => {
          const [shown, hasMore] = now.key === key ? [now.rows ?? [], now.more] : [[], false];
          return { key, rows: mergeCalls(shown, [entry]), more: hasMore };
        });
      },
      onGap: () => void readFirst(),
    });
  }, [me, filter, left, key, readFirst]);

  useEffect(() => {
    if (!lastCall) return;
    const timer = setTimeout(() => void readFirst(), AFTER_CALL_MS); // its line is written by then
    return () => clearTimeout(timer);
  }, [lastCall, readFirst]);

  async function readOlder() {
    const before = rows?.at(-1)?.log.startedAt;
    if (!me || !rows || !before || isLoadingOlder) return;
    setLoadingOlder(true);
    try {
      const found = await listCalls(me, filter, { before, outside: left.split(',').filter(Boolean) });
      const isNew = found.some(({ id }) => !rows.some((row) => row.id === id));
      setHeld((now) =>
        now.key === key
          ? { key, rows: mergeCalls(now.rows ?? [], found), more: found.length >= CALL_PAGE && isNew }
          : now,
      );
    } catch (failure) {
      report(failure, 'calls.older');
      setError("We couldn't load older calls. Try again.");
    }
    setLoadingOlder(false);
  }

  return { me, rows, more, isLoadingOlder, error, readOlder };
}
