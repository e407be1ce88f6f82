/*
 * Stages the home tab by filling the stores it reads and answering its requests in place of a
 * backend. On mount the stage replaces the global fetch and puts rooms, counts, pause and calls
 * into their contexts; on unmount it gives the earlier fetch back. Ledger and people are answered
 * from the same list with the user first, so their ids agree. As fetch belongs to the whole page,
 * two stages at once would answer for each other.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { AuthContext, type AuthContextValue } from '@/account/AuthContext';
import type { ToneKey } from '@/backend/models/tone';
import { type UnreadRow } from '@/backend/models/unread';
import { CallContext } from '@/calls/CallContext';
import { fakeCalls } from '@/calls/calls.fake';
import type { Connection } from '@/rooms/people/connection';
import type { Room } from '@/rooms/room';
import { type Rooms, RoomsContext } from '@/rooms/RoomsContext';
import { createRooms } from '@/rooms/roomsStore';
import { createUnread } from '@/rooms/unread/unreadStore';
import { MomentOutboxContext } from '@/moments/outbox/MomentOutboxContext';
import { outboxWith } from '@/moments/outbox/outbox.fake';
import { UnreadContext } from '@/rooms/UnreadContext';
import { LightContext } from '../LightContext';
import { lightUntil } from '../light.fake';
import { type HomePrefs, parseHomePrefs, useHomePrefs } from './kit/homePrefs';

const noMoments = outboxWith();

const MINUTE = 60_000;
/**
 * Fills the last group of a UUID, so 801 ends in 000000000801. Rooms use n, the user's membership
 * in them n times 100, users 800 and up, members 900 and up.
 */
const idOf = (n: number) => `00000000-0000-4000-8000-${String(n).padStart(12, '0')}`;
/**
 * A negative number gives a time in the past, as the age of an update needs.
 */
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * MINUTE).toISOString();

/** What the backend tells of a member. Times are in minutes. */
export type FakeMember = {
  name: string;
  tone: ToneKey;
  /**
   * What is left out here is also missing from the JSON of the answer, as undefined fields are
   * dropped.
   */
  metres?: number;
  glow?: string;
  activity?: string;
  place?: string;
  battery?: number;
  /** Since their last update. */
  age?: number;
  /** Until their pause ends. Then they share the rest again. */
  paused?: number;
};

/**
 * Odd numbers make the user an admin and even ones do not: room 1 can invite, room 2 can't.
 */
export const fakeRoom = (n: number, name: string, kind: Room['kind'] = 'family'): Room => ({
  id: idOf(n),
  name,
  kind,
  role: 'member',
  isAdmin: n % 2 === 1,
  memberId: idOf(n * 100),
  disappearSeconds: null,
});

type Home = {
  /** The members of each room but the user, by the room's id. */
  members?: Readonly<Record<string, readonly FakeMember[]>>;
  rooms?: readonly Room[];
  connections?: readonly Connection[];
  summaries?: readonly UnreadRow[];
  prefs?: Partial<HomePrefs>;
  isOffline?: boolean;
  /** Until the user's own pause ends, in minutes. */
  paused?: number;
  /** In place of a backend that has answered. */
  failed?: boolean;
  /** The user's personal one. */
  code?: () => string;
};

/** Everything that the home tab is told, without a backend. */
export function HomeStage({ children, ...home }: Home & { children: ReactNode }) {
  // The initialiser runs while the stage itself renders, so fetch is replaced before a child can
  // ask. An effect would come too late, as effects of children run first. Later changes of the
  // props do not reach the stores.
  const [held] = useState(() => hold(home));
  const [, arrange] = useHomePrefs();
  // Preferences have no context here. They are set through the same hook that the tab reads, also
  // when none are given; an empty object goes through the parser then.
  useEffect(() => {
    void arrange(parseHomePrefs(JSON.stringify(home.prefs ?? {})));
    return held.release;
  }, [held]);
  return (
    <AuthContext value={held.auth}>
      <RoomsContext value={held.rooms}>
        <UnreadContext value={held.unread}>
          <LightContext value={held.light}>
            <MomentOutboxContext value={noMoments}>
              <CallContext value={held.calls}>{children}</CallContext>
            </MomentOutboxContext>
          </LightContext>
        </UnreadContext>
      </RoomsContext>
    </AuthContext>
  );
}

/**
 * The stores are real ones, filled by hand. They count as loaded from the start, so the tab does
 * not wait for rooms; with failed set, it shows its error.
 */
function hold({ rooms = [], connections = [], summaries = [], paused, failed = false, ...home }: Home) {
  const release = answerFor(home);
  const stores: Rooms = createRooms();
  stores.allRooms.set([...rooms]);
  stores.connections.set([...connections]);
  stores.loaded.set(true);
  stores.failed.set(failed);
  const unread = createUnread();
  unread.counts.set(new Map(summaries.map((row) => [row.roomId, row])));
  // Compared with undefined, so 0 means a pause that ends now and not the lack of one.
  const darkUntil = paused === undefined ? null : new Date(inMinutes(paused));
  // The cast goes through unknown because the rest of the account's type is left out.
  const auth = { status: 'ready', session: null, profile: { display_name: 'Ines' } } as unknown as AuthContextValue;
  const light = lightUntil(darkUntil);
  return { auth, rooms: stores, unread, light, calls: fakeCalls(), release };
}

/** Answers what ledgers ask the backend, until released. */
function answerFor({ members = {}, isOffline = false, code = () => 'WXMQ7PR4' }: Omit<Home, 'failed'>): () => void {
  const { fetch } = globalThis;
  // Set by the first read of a ledger and kept for later ones, so pauses of members run from that
  // read and not from the mount.
  let start: number | undefined;
  // Keyed by what follows /rpc/ in the address. Each is called with the room's id, which the
  // personal code ignores.
  const answers: Record<string, (roomId: string) => unknown> = {
    constellation_ledger(roomId) {
      const began = (start ??= Date.now()); // a slow machine must not sleep through a short pause
      return [ME, ...(members[roomId] ?? [])].map((member, i) => ledgerRow(member, i, began));
    },
    my_personal_code: code,
    // The list and order are those of the ledger, so index 1 is member 901 in both answers, and
    // user 801 here.
    constellation_people: (roomId) =>
      [ME, ...(members[roomId] ?? [])].map(({ name, tone }, i) => ({
        member_id: idOf(i + 900),
        user_id: idOf(i + 800),
        display_name: name,
        hex_tone: tone,
        role: 'member',
        is_self: i === 0,
      })),
  };
  // Requests to other addresses go to the real fetch. Known names are answered before the offline
  // check, so members can be read even when offline; whatever else is asked then fails with a
  // TypeError, as fetch does without a network. Online, it gets an empty list.
  globalThis.fetch = async (to, init) => {
    const address = String(to instanceof Request ? to.url : to);
    if (!address.includes('backend.invalid')) return fetch(to, init);
    const answer = answers[address.split('/rpc/')[1] ?? ''];
    if (answer) return Response.json(answer(JSON.parse(String(init?.body ?? '{}')).p_constellation));
    if (isOffline) throw new TypeError('Failed to fetch');
    return Response.json([]);
  };
  return () => {
    globalThis.fetch = fetch;
  };
}

/**
 * Put before the members of each room, and so the one with is_self.
 */
const ME: FakeMember = { name: 'Ines', tone: 'sage', place: 'Alfama' };

function ledgerRow({ name, tone, age = 4, paused = 0, ...shared }: FakeMember, i: number, start: number) {
  const who = { member_id: idOf(i + 900), display_name: name, hex_tone: tone };
  // Without a pause this is the start itself, which is not later than now, so the row comes out in
  // full.
  const darkUntil = start + paused * MINUTE;
  // Judged at each request. While the pause runs, the row tells only who it is and until when; the
  // next read after its end brings place, distance and battery.
  if (darkUntil > Date.now()) return { ...who, dark_until: new Date(darkUntil).toISOString() };
  return {
    ...who,
    glow: shared.glow,
    activity: shared.activity,
    place_label: shared.place,
    place_kind: 'neighbourhood',
    distance_m: shared.metres,
    battery_pct: shared.battery,
    captured_at: inMinutes(-age),
    expires_at: inMinutes(300),
  };
}
