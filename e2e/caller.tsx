import type { Session } from '@supabase/supabase-js';
import { supabase } from '@/backend/client/supabase';
import { setOwner } from '@/backend/data/owner';
import { createCalls } from '@/calls/calls';
import { loopbackCheck, rendezvousCheck } from '@/calls/engine/selfChecks';
import { fakeCallWindow } from '@/platform/sound/callWindow.fake';
import { createRooms } from '@/rooms/roomsStore';

const phone = fakeCallWindow(); // a page's own network can't change
phone.install();
const calls = createCalls();
const rooms = createRooms();
const screens = new Map<string, HTMLVideoElement>();
const paths: string[] = [];

/** The app as far as calls go, without any screens. */
const caller = {
  calls,
  /** Where the calls have led. */
  paths,
  networkChanged: () => phone.send('onNetworkChange', { network: 'available' }),
  /** Signs in, and takes calls from then on. */
  async start(session: Session | null) {
    if (!session) throw new Error('Nobody is signed in.');
    await supabase.auth.setSession(session);
    const userId = session.user.id;
    setOwner(userId);
    rooms.start(userId);
    calls.start({
      userId,
      name: () => document.title,
      rooms: rooms.allRooms,
      hasRooms: () => rooms.loaded.get() && !rooms.failed.get(),
      go: (_how, path) => void paths.push(path),
    });
  },
  checks: () => Promise.all([loopbackCheck(), rendezvousCheck()]),
  rooms: () => rooms.allRooms.get().map(({ id }) => id),
  phase: () => calls.state.get()?.phase ?? null,
  /** Settles when the call has come so far, and answers when that was. */
  until: (wanted: string | null) =>
    new Promise<number>((resolve) => {
      const look = () => {
        if (caller.phase() !== wanted) return;
        release();
        resolve(Date.now());
      };
      const release = calls.state.subscribe(look);
      look();
    }),
  /** Who is linked, by name. */
  others: () =>
    (calls.state.get()?.peers ?? []).flatMap(({ connected, reconnecting, name }) =>
      connected && !reconnecting ? [name] : [],
    ),
  /** Whom this phone hears. */
  heard: () => {
    const state = calls.state.get();
    return state?.peers.filter(({ userId }) => state.speaking.includes(userId)).map(({ name }) => name) ?? [];
  },
  /** How many pictures have come from each of the others, and of whoever rings. */
  pictures(): Record<string, number> {
    const seen: Record<string, number> = {};
    const preview = { name: 'preview', stream: calls.preview.get() };
    for (const { name, stream } of [preview, ...(calls.state.get()?.peers ?? [])]) {
      const screen = screens.get(name) ?? document.body.appendChild(document.createElement('video'));
      screens.set(name, screen);
      screen.muted = true;
      if (screen.srcObject !== stream) screen.srcObject = stream as MediaStream | null;
      void screen.play().catch(() => {});
      seen[name] = screen.getVideoPlaybackQuality().totalVideoFrames;
    }
    return seen;
  },
};

export type Caller = typeof caller;
Object.assign(globalThis, { caller });
