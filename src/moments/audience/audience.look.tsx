/*
 * Shows the audience sheet in its different states, one export for each, with made-up rooms and
 * people. `Sheet` holds the audience in real state, so taps work as in the composer, while retry
 * and done do nothing.
 */
import { useState } from 'react';
import { MomentStage } from '@/design/theme/stages';
import { idOf, SignedIn } from '@/testing/signedIn';
import type { RoomKind } from '@/rooms/room';
import { type AudienceRoom, EVERYONE, type MomentAudience } from './audience';
import type { AudienceData } from './loadAudience';
import { WhoSeesIt } from './WhoSeesIt';

const TONES = ['gold', 'sage', 'rose', 'sand'] as const;
const NAMES = ['Ada', 'Noor', 'Élodie', 'Maximiliane-Charlotte von und zu Hohenfels-Wittgenstein the younger', 'Sam'];

/**
 * User ids come from a person's place in `NAMES`, so Ada is `idOf(300)` in every room, while
 * member ids differ by room. Names must therefore be in that list.
 */
function room(n: number, name: string, people: readonly string[], kind: RoomKind = 'friends'): AudienceRoom {
  const members = people.map((person) => ({
    memberId: `${n} ${person}`,
    userId: idOf(NAMES.indexOf(person) + 300),
    name: person,
    isSelf: false,
  }));
  return { id: idOf(n), name, kind, people: members };
}

const ROOMS = [
  room(1, 'Family', NAMES.slice(0, 3), 'family'),
  room(2, 'Everybody who was at the lake house in the summer of 2019, and their dogs', NAMES),
  room(3, '', ['Sam'], 'direct'),
];

/**
 * Tones repeat after four, so Sam, the fifth, gets gold again.
 */
const dataOf = (rooms: AudienceRoom[]): AudienceData => ({
  rooms,
  blocked: [],
  tones: new Map(NAMES.map((_, index) => [idOf(index + 300), TONES[index % TONES.length] ?? 'ink'])),
});

type Props = { first?: MomentAudience; rooms?: AudienceRoom[] | null; hasFailed?: boolean };

/**
 * Null for `rooms` means not loaded and passes through to `loaded`; the default applies only when
 * the prop is left out.
 */
function Sheet({ first = EVERYONE, rooms = ROOMS, hasFailed = false }: Props) {
  const [audience, setAudience] = useState(first);
  return (
    <SignedIn>
      <MomentStage>
        <WhoSeesIt
          audience={audience}
          setAudience={setAudience}
          loaded={rooms && dataOf(rooms)}
          loadError={hasFailed}
          retry={() => {}}
          onDone={() => {}}
        />
      </MomentStage>
    </SignedIn>
  );
}

export const Everyone = () => <Sheet />;
/**
 * These are Noor and the person with the very long name.
 */
export const EveryoneExcept = () => <Sheet first={{ mode: 'except', people: [idOf(301), idOf(303)] }} />;
export const OneCircle = () => <Sheet first={{ mode: 'circle', roomId: idOf(2) }} />;
/**
 * Only the direct chat is left, so the chosen room is gone too.
 */
export const NoCircle = () => <Sheet first={{ mode: 'circle', roomId: idOf(2) }} rooms={ROOMS.slice(2)} />;
export const Nobody = () => <Sheet first={{ mode: 'only', people: [] }} rooms={[]} />;
export const Loading = () => <Sheet rooms={null} />;
export const Failed = () => <Sheet rooms={null} hasFailed />;
