/*
 * Runs `groupPeople` for one person through pairs of what the roster last heard and whether their
 * device is there, and checks label, head count and the line about who is gone.
 */
import { expect, it } from 'vitest';
import type { RosterEntry } from '../CallContext';
import { fakePeer } from '../calls.fake';
import { groupPeople } from './groupPeople';

it.each<[status: RosterEntry['status'] | null, isThere: boolean, label: string | null, count: number, gone: string]>([
  ['ringing', false, 'Noor · ringing', 1, ''],
  ['ringing', true, 'Noor', 2, ''],
  ['declined', false, null, 1, "Noor didn't join"],
  ['declined', true, 'Noor', 2, ''],
  ['left', false, null, 1, 'Noor left'],
  ['left', true, 'Noor', 2, ''],
  [null, true, 'Noor · not invited', 2, ''],
])('shows somebody who was last heard of as “%s” (in the call: %s)', (status, isThere, label, count, gone) => {
  const noor = fakePeer('Noor');
  // A null status leaves the roster empty, which makes Noor an extra. The count includes the user:
  // 1 alone, 2 with Noor.
  const shown = groupPeople(status ? [{ ...noor, status }] : [], isThere ? [noor] : []);
  expect([shown.people.map((person) => person.label), shown.count, shown.gone]).toEqual([
    label === null ? [] : [label],
    count,
    gone,
  ]);
});
