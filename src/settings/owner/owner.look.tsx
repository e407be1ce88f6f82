/*
 * Sets up the owner screen in its various states, with made-up answers in place of the backend's.
 * `statsOf` computes its days from their index, so a given span yields the same figures on every
 * run, and `Date.UTC` carries day 32 over into February. `told` signs a user in and passes on the
 * answers by the name of the server function.
 */
import { SignedIn } from '@/testing/signedIn';
import { OwnerScreen } from './OwnerScreen';
import type { OwnerStats } from './ownerStats';

/** Days with quiet ones among them, the newest with the most. */
const statsOf = (days: number): OwnerStats => ({
  days,
  accounts: 1284,
  new_accounts: 96,
  active: 871,
  circles: { friends: 312, direct: 1403, couple: 188, family: 207 },
  new_circles: 41,
  messages: 48_211,
  signals_sent: 902,
  signals_answered: 744,
  per_day: Array.from({ length: days }, (_, at) => ({
    day: new Date(Date.UTC(2027, 0, at + 1)).toISOString().slice(0, 10),
    new_accounts: at % 5 === 0 ? 0 : (at * 7) % 11,
    active: 200 + ((at * 37) % 90),
    messages: at % 9 === 0 ? 3 : 900 + ((at * 61) % 700),
  })),
  crashes: [
    {
      message:
        "TypeError: Cannot read properties of undefined (reading 'members') while the circle that was left a moment ago was still on the screen of somebody who had just opened it from a notification",
      where: 'rooms.ledger',
      app_version: '0.1.0',
      n: 12,
      fatal: 2,
      last_seen: '2027-01-30T18:04:11Z',
    },
    {
      message: 'no answer',
      where: 'push.wake',
      app_version: '0.1.0',
      n: 1,
      fatal: 0,
      last_seen: '2027-01-29T07:11:00Z',
    },
  ],
  generated_at: '2027-01-30T18:20:09.123Z',
});

/**
 * The given answers are spread last, so a scene can replace the default that the user is an owner.
 */
const told = (answers: Record<string, () => unknown>) => (
  <SignedIn answers={{ is_app_owner: () => true, ...answers }}>
    <OwnerScreen />
  </SignedIn>
);

export const Owner = () => told({ owner_stats: () => statsOf(30) });
/**
 * 90 days are beyond the 31 at which the bars close up, and the emptied lists bring out both
 * notes.
 */
export const OwnerOfQuarter = () =>
  told({ owner_stats: () => ({ ...statsOf(90), circles: {}, new_circles: 0, crashes: [] }) });
/**
 * With 0 on every day there is no peak, so this chart has no bars and its label names no highest
 * day.
 */
export const OwnerOfNobody = () =>
  told({ owner_stats: () => ({ ...statsOf(7), per_day: statsOf(7).per_day.map((row) => ({ ...row, active: 0 })) }) });
/**
 * A promise that never settles holds the screen at "Loading…".
 */
export const OwnerLoading = () => told({ owner_stats: () => new Promise(() => {}) });
export const NoOwner = () => told({ is_app_owner: () => false });
export const OwnerOffline = () =>
  told({
    is_app_owner() {
      throw new TypeError('Failed to fetch');
    },
  });
