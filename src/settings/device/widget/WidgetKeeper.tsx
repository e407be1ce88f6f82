/*
 * Follows the signed-in person, their first circle and its ledger, and has the widget written or
 * cleared as they change. One writer and one sync are made for the keeper's whole life, while the
 * part that reads the circle is mounted anew for each person. As the sync sits above that key, it
 * still knows what the former person left on the widget and can clear it.
 */
import { useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { useTheme } from '@/design/theme/ThemeContext';
import { accentInk } from '@/design/tokens/accents';
import type { Widget } from '@/platform/background/widget';
import { useLedger } from '@/rooms/ledger/useLedger';
import { useRooms } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { createExtras } from './extras';
import { nextWidgetSync, type WidgetSyncInput, type WidgetSyncState } from './nextWidgetSync';
import { buildSnapshot, type WidgetSnapshot } from './snapshot';
import { createWidgetWriter, type WidgetWriter } from './widgetWriter';

type Sync = ReturnType<typeof createSync>;

/** Writes and clears the widget as `nextWidgetSync` says. */
function createSync({ writeWidgets, clearWidgets }: WidgetWriter) {
  // An earlier start may have left a picture there, so the first settled input with nobody signed
  // in clears it.
  let state: WidgetSyncState = { kind: 'unknown' };
  return {
    follow(input: WidgetSyncInput, snapshot: () => WidgetSnapshot) {
      const step = nextWidgetSync(state, input);
      state = step.state;
      if (step.action === 'clear') clearWidgets();
      // Passed as a function, so that a snapshot is built only when it is going to be written.
      if (step.action === 'write') writeWidgets(snapshot());
    },
  };
}

/** Shows the first circle of whoever is signed in on the phone's home screen. Draws nothing. */
export function WidgetKeeper({ widget }: { widget: Widget }) {
  const { status, session } = useAuth();
  const [writer] = useState(() => createWidgetWriter(widget));
  const [sync] = useState(() => createSync(writer));
  useEffect(() => writer.clearLeft(), [writer]);
  const userId = (status === 'ready' && session?.user.id) || null;
  // After a failed profile nobody can be said to have left, so the widget keeps what it shows.
  const isKnown = status !== 'loading' && status !== 'profile-error';
  // A reading belongs to one person: what was asked for before they left is not written after it.
  return <FirstCircle key={userId} userId={userId} isKnown={isKnown} sync={sync} />;
}

type Props = { userId: string | null; isKnown: boolean; sync: Sync };

function FirstCircle({ userId, isKnown, sync }: Props) {
  const { rooms, loaded, failed } = useRooms();
  const { accent } = useTheme();
  const circle = userId === null ? undefined : rooms[0];
  const roomId = circle?.id ?? null;
  const { entries, readFor, readAt } = useLedger(roomId);
  const { goal, next } = useExtras(roomId);
  // With nobody signed in the rooms do not matter, so leaving settles without waiting for them.
  const settled = isKnown && (userId === null || (loaded && !failed));
  const constellation = circle?.name ?? '';

  useEffect(() => {
    const ledger = readFor !== null && readAt !== null ? { roomId: readFor, readAt } : null;
    // A matching ledger means a write each time this runs, so a new goal, name or accent gets
    // through with the same `readAt`. Taking `now` from `readAt` keeps equal content equal as
    // text, and the writer then skips it.
    sync.follow({ settled, userId, roomId, ledger }, () =>
      buildSnapshot({
        constellation,
        entries,
        goal,
        next,
        accent: { light: accentInk(accent, 'light').text, dark: accentInk(accent, 'dark').text },
        now: readAt ?? undefined,
      }),
    );
  }, [sync, settled, userId, roomId, constellation, entries, readFor, readAt, goal, next, accent]);
  return null;
}

function useExtras(roomId: string | null) {
  const [held, setHeld] = useState(() => ({ roomId, extras: createExtras(roomId) }));
  // Set while rendering, so React renders again before any effect runs and the former circle's
  // goal is not paired with the new id.
  if (held.roomId !== roomId) setHeld({ roomId, extras: createExtras(roomId) });
  useEffect(() => held.extras.start(), [held]);
  return useStore(held.extras.state);
}
