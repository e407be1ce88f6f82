/*
 * Shows the couple's home in fixed states, one for each exported component, such as a paired room,
 * a running call, a failed list or an open invitation. They all go through `home`, which wraps the
 * screen in the fake stage, the couple's layers and an opened place. An export names only what
 * differs from the default: one couple's room whose sole member is the user.
 */
import type { ComponentProps } from 'react';
import { fakeCallState } from '@/calls/calls.fake';
import { Opened } from '@/circles/opened.fake';
import { PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf } from '@/testing/signedIn';
import { createStore } from '@/store';
import { CoupleLayers } from './CoupleLayers';
import { CouplesHome } from './CouplesHome';

const LONG = 'Maximiliana Fernandes de';
const us = circleOf(1, 'Us', 'couple');
const member = (n: number, display_name: string, is_self = false) => ({
  member_id: idOf(n + 100),
  user_id: idOf(n),
  display_name,
  hex_tone: 'rose',
  is_self,
  battery_pct: 54,
  place_label: 'Harbour',
  distance_m: 1_200,
  captured_at: new Date().toISOString(),
});
const ines = member(1, 'Ines', true);

type Stage = Omit<ComponentProps<typeof PeopleStage>, 'children'> & { place?: string };

/**
 * The order of the props decides who wins. `rooms` comes before the spread, so `rooms: []`
 * replaces the default; `answers` comes after it and is merged by key, so a state that answers
 * only the invitations still gets the lone member.
 */
function home({ place, answers, ...stage }: Stage) {
  return (
    <PeopleStage rooms={[us]} {...stage} answers={{ constellation_members: () => [ines], ...answers }}>
      <CoupleLayers onExit={() => {}}>
        <Opened by={place ? { place } : {}}>
          <CouplesHome />
        </Opened>
      </CoupleLayers>
    </PeopleStage>
  );
}

const pairedWith = (name: string) => ({
  constellation_members: () => [ines, member(2, name)],
  constellation_ledger: () => [ines, member(2, name)],
});

export const Plans = () => home({ place: 'plan', answers: pairedWith('Noor') });
export const LongName = () => home({ place: 'memories', answers: pairedWith(LONG) });
export const OnACall = () =>
  home({
    place: 'games',
    answers: pairedWith('Noor'),
    calls: { state: createStore(fakeCallState()), target: createStore({ id: us.id, name: 'Noor' }) },
  });
export const Nobody = () => home({ rooms: [] });
export const Failed = () => home({ rooms: [], lists: 'failed' });
export const Loading = () => home({ rooms: [], lists: 'loading' });
export const Waiting = () =>
  home({
    answers: {
      my_invitations: () => [
        {
          id: idOf(7),
          constellation_id: idOf(57),
          name: 'Us',
          kind: 'couple',
          invited_by_name: LONG,
          expires_at: '2030-01-09T12:00:00Z',
        },
      ],
      // Index 0 gives the pending invitation with the short name, index 1 the expired one with the
      // long name.
      my_sent_invitations: () =>
        ['pending', 'expired'].map((state, n) => ({
          id: idOf(n),
          constellation_id: us.id,
          kind: 'couple',
          invitee_name: n ? LONG : 'Noor',
          expires_at: '2030-01-09T12:00:00Z',
          state,
        })),
    },
  });
