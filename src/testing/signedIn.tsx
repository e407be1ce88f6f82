import { type ReactNode, useEffect, useState } from 'react';
import { AuthContext, type AuthContextValue } from '@/account/AuthContext';
import { supabase } from '@/backend/client/supabase';
import type { Room } from '@/rooms/room';
import { RoomsContext } from '@/rooms/RoomsContext';
import { createRooms } from '@/rooms/roomsStore';
import { LightContext } from '@/presence/LightContext';
import { lightUntil } from '@/presence/light.fake';

export const idOf = (n: number) => `00000000-0000-4000-8000-${String(n).padStart(12, '0')}`;
export const ME = idOf(1);

export const circleOf = (n: number, name: string, kind: Room['kind'] = 'friends'): Room => ({
  id: idOf(n + 10),
  name,
  kind,
  role: 'member',
  isAdmin: false,
  memberId: idOf(n + 100),
  disappearSeconds: null,
});

/** Answers a table or a procedure by its name, for one request. */
type Answers = Readonly<
  Record<string, (request: { method: string; url: URL; body: Record<string, unknown> }) => unknown>
>;

type Props = {
  rooms?: readonly Room[];
  answers?: Answers;
  /** Until the user's own pause ends, in minutes. */
  paused?: number;
  children: ReactNode;
};

/**
 * Somebody signed in with their rooms, and a backend that answers what it is told to: for a screen or a picture of it. A
 * component that needs nobody stands on `show` alone. What the backend itself decides is tested in Node by `withPeople`,
 * and what takes several screens or people by the journeys in `e2e`.
 */
export function SignedIn({ children, ...told }: Props) {
  const [held] = useState(() => hold(told));
  useEffect(() => held.release, [held]);
  return (
    <AuthContext value={held.auth}>
      <RoomsContext value={held.rooms}>
        <LightContext value={held.light}>{children}</LightContext>
      </RoomsContext>
    </AuthContext>
  );
}

function hold({ rooms = [], answers = {}, paused }: Omit<Props, 'children'>) {
  const stores = createRooms();
  stores.allRooms.set([...rooms]);
  stores.loaded.set(true);
  const darkUntil = paused === undefined ? null : new Date(Date.now() + paused * 60_000);
  const light = lightUntil(darkUntil);
  const session = { access_token: 'token', user: { id: ME } };
  const profile = { display_name: 'Ines', photo_path: null };
  const auth = { status: 'ready', session, profile } as unknown as AuthContextValue;
  return { auth, rooms: stores, light, release: answerBy(answers, session) };
}

function answerBy(answers: Answers, session: object): () => void {
  const { fetch } = globalThis;
  const { getSession } = supabase.auth;
  supabase.auth.getSession = async () => ({ data: { session }, error: null }) as Awaited<ReturnType<typeof getSession>>;
  globalThis.fetch = async (to, init) => {
    const url = new URL(to instanceof Request ? to.url : to, location.href);
    if (url.host !== 'backend.invalid') return fetch(to, init);
    const name = url.pathname.split('/').at(-1) ?? '';
    const request = { method: init?.method ?? 'GET', url, body: JSON.parse(String(init?.body ?? '{}')) };
    return Response.json((await answers[name]?.(request)) ?? []);
  };
  return () => {
    globalThis.fetch = fetch;
    supabase.auth.getSession = getSession;
  };
}
