/*
 * Tests how the background task chooses its pace, against a fake phone that records what it is
 * asked for. The module registers its handler on import, the fake keeps it as `phone.run`, and the
 * tests call that as the phone would on a new fix. The faked capture only sets the hint about
 * motion from the speed, and the task then goes by that hint. The task remembers its last request
 * between tests, so each one starts with a stop.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { Fix, FixDelivery, UpdateSettings } from '@/platform/place/location.types';
import { motionOf } from '@/rooms/ledger/motion';
import { startBeaconTask, stopBeaconTask } from './beaconTask';
import { setExactHint } from './lastBeacon';
import type { BeaconOutcome } from './writePolicy';

/**
 * Mock factories are lifted above the imports, so the state they use has to be lifted too.
 */
const phone = vi.hoisted(() => ({
  isInFront: true,
  isOn: true,
  updates: null as UpdateSettings | null,
  /** Every request, by how often updates were to come, and whether with a notice. */
  asked: [] as string[],
  run: null as unknown as (delivery: FixDelivery) => Promise<void>,
  outcome: 'unchanged' as BeaconOutcome,
  captures: 0,
  /** What happens during a capture. */
  meanwhile: async () => {},
}));
vi.mock('@/backend/client/supabase', () => ({ supabase: {} }));
vi.mock('@/platform/background/foreground', () => ({
  isInFront: () => phone.isInFront,
  onFrontChange: () => () => {},
}));
vi.mock('@/platform/device/permissions', () => ({ permissions: { read: async () => ({ granted: true }) } }));
vi.mock('@/platform/place/location', () => ({
  location: {
    isOn: async () => phone.isOn,
    hasUpdates: async () => phone.updates !== null,
    defineUpdates: (_: string, run: typeof phone.run) => (phone.run = run),
    async startUpdates(_: string, updates: UpdateSettings) {
      // Thrown before the request is recorded, so `asked` lists only what the phone accepted.
      if (updates.notice && !phone.isInFront) throw new Error('A service can only be started in front.');
      phone.asked.push(`${updates.minTime / 1000} s${updates.notice ? ' with a notice' : ''}`);
      phone.updates = updates;
    },
    stopUpdates: async () => void (phone.updates = null),
  },
}));
vi.mock('./capture', () => ({
  async captureBeacon({ fix }: { fix: Fix }) {
    phone.captures++;
    // Set before `meanwhile`, as the task reads the hint once the capture is over.
    setExactHint({ sharing: true, motion: motionOf(fix.speed) });
    await phone.meanwhile();
    return phone.outcome;
  },
}));

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Clears what the module believes is running; without it a later test could find its pace
  // already in place and ask for nothing.
  await stopBeaconTask();
  Object.assign(phone, {
    isInFront: true,
    isOn: true,
    asked: [],
    outcome: 'unchanged',
    captures: 0,
    meanwhile: async () => {},
  });
  setExactHint({ sharing: false, motion: null });
});

/** The phone goes on at this speed for so many seconds, and tells its place as often as it was asked to. */
async function go(speed: number, seconds: number) {
  for (let gone = 0, told = 0; gone <= seconds; gone += 10) {
    // Without updates the wait is endless, so the phone tells nothing at all.
    const { minTime = Infinity, minDistance = 0 } = phone.updates ?? {};
    // At 1.5 m/s under the "still" settings the first fix comes after 300 s and 450 m; at rest the
    // 100 m are never reached, so no more come.
    if ((gone - told) * 1000 < minTime || (gone - told) * speed < minDistance) continue;
    told = gone;
    await phone.run({ ok: true, fixes: [{ speed } as Fix] });
  }
}

it('measures often while the user moves, and hardly any more once they rest, with no screen to tell it', async () => {
  setExactHint({ sharing: true, motion: 'still' });
  await startBeaconTask();
  await go(1.5, 600);
  expect(phone.updates).toMatchObject({ accuracy: 'high', minTime: 30_000 });
  await go(0, 600);
  expect(phone.updates).toMatchObject({ accuracy: 'balanced', minTime: 300_000 });
});

it('asks once, and ends what still shows a notice before it shows another', async () => {
  setExactHint({ sharing: true, motion: 'walking' });
  await startBeaconTask();
  await startBeaconTask();
  // The 900 s request comes first because it has no notice and so ends one that still shows. The
  // second start finds its pace running in full and asks for nothing.
  expect(phone.asked).toEqual(['900 s', '30 s with a notice']);
});

it('does without the notice that it may not show behind other apps, until the app is back in front', async () => {
  phone.isInFront = false;
  await phone.run({ ok: true, fixes: [{ speed: 1.5 } as Fix] });
  await phone.run({ ok: true, fixes: [{ speed: 1.5 } as Fix] });
  await startBeaconTask();
  // The notice is refused, so the pace is kept without it. The second fix and the start behind
  // other apps settle for that; only being in front makes it worth asking again.
  expect(phone.asked).toEqual(['900 s', '30 s']);
  phone.isInFront = true;
  await startBeaconTask();
  expect(phone.updates?.notice).toBeTruthy();
});

it('asks anew when the location of the phone was off', async () => {
  phone.isOn = false;
  await startBeaconTask();
  phone.isOn = true;
  await startBeaconTask();
  await startBeaconTask();
  // The first request was made with the location off and does not count as full, so the second
  // start repeats it; the third has nothing to add.
  expect(phone.asked).toEqual(['900 s', '900 s']);
});

it.each<BeaconOutcome>(['dark', 'signed-out'])('stops when a capture ends "%s"', async (outcome) => {
  await startBeaconTask();
  phone.outcome = outcome;
  await phone.run({ ok: true, fixes: [{ speed: 0 } as Fix] });
  expect(phone.updates).toBeNull();
});

it('stays stopped when the user pauses during a capture', async () => {
  await startBeaconTask();
  // The stop empties `running`, so the walking pace would look new after the capture and start the
  // updates again if stops were not counted.
  phone.meanwhile = stopBeaconTask;
  await phone.run({ ok: true, fixes: [{ speed: 1.5 } as Fix] });
  expect(phone.updates).toBeNull();
});

it('captures nothing when the phone only tells of a failure', async () => {
  await phone.run({ ok: false, message: 'no signal' });
  expect(phone.captures).toBe(0);
});
