/*
 * Checks where a call's sound goes, first in the plain rules and then in createRouting as a whole.
 * The whole runs on a fake audio device and is judged by an ordered log of what the phone was
 * asked to do, which `did` hands over and empties at each step. The clock is faked and no test
 * moves it on, so what happens within one test falls in the same instant, inside both the hold
 * after a choice and the time of a blip.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { AudioRoute, RouteStatus } from '@/platform/sound/audioRoutes';
import type { CallAudio } from '@/platform/sound/callAudio.types';
import type { CallState } from '../callState';
import { routeChoices } from './routeChoices';
import { type RouteContext, parseTelecomAudio, routeAfterChange } from './routeRules';
import { createRouting } from './routing';
import { fakeCore } from './sessionCore.fake';

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }));
afterEach(() => void vi.useRealTimers());

/**
 * Nothing was chosen, has vanished or is lost; a row overrides only what it is about.
 */
const calm: RouteContext = { now: 100_000, chosenAt: null, vanishedAt: new Map(), lost: null };
const [bluetooth, wired, earpiece, speaker] = ['bluetooth', 'wired', 'earpiece', 'speaker'] as const;
const plain = [earpiece, speaker];

// A row holds its name, the devices before and after, the current route, the context and the
// expected move. With now at 100 000, a choice at 95 001 is 4999 ms old and still holds a headset
// off, while one at 95 000 is exactly 5000 ms old and doesn't. A headset that vanished at 97 001
// has been gone for 2999 ms, just under the 3000 of a blip.
it.each<[string, AudioRoute[], AudioRoute[], AudioRoute | null, Partial<RouteContext>, AudioRoute | null]>([
  ['a headset that comes', plain, [bluetooth, ...plain], earpiece, {}, bluetooth],
  ['no headset that has it already', plain, [wired, ...plain], wired, {}, null],
  ['no headset just after the user has chosen', plain, [wired, ...plain], speaker, { chosenAt: 95_001 }, null],
  ['a headset some time after that', plain, [wired, ...plain], speaker, { chosenAt: 95_000 }, wired],
  [
    'no headset that has only blinked',
    plain,
    [bluetooth, ...plain],
    speaker,
    { vanishedAt: new Map([[bluetooth, 97_001]]) },
    null,
  ],
  [
    'a headset that is found again, whatever was chosen',
    plain,
    [bluetooth, ...plain],
    earpiece,
    { lost: bluetooth, chosenAt: 99_999, vanishedAt: new Map([[bluetooth, 99_999]]) },
    bluetooth,
  ],
  ['the other headset when one goes', [bluetooth, wired, ...plain], [bluetooth, ...plain], wired, {}, bluetooth],
  ['the ear when the headset goes', [wired, ...plain], plain, wired, {}, earpiece],
  ['nothing when another device goes', [wired, ...plain], plain, speaker, {}, null],
  ['nothing when there is nothing to go to', plain, [earpiece], speaker, {}, null],
])('moves to %s', (_, before, after, current, context, next) => {
  expect(routeAfterChange(before, after, current, { ...calm, ...context })).toBe(next);
});

it('reads what the telecom service says, and offers only what makes sense', () => {
  // The selected route counts as present even if the list leaves it out, so 'wired' is added,
  // while the unknown word is dropped.
  expect(parseTelecomAudio({ route: 'wired', routes: ['speaker', 'telepathy'] })).toEqual({
    routes: [wired, speaker],
    selected: wired,
  });
  expect(parseTelecomAudio('loud')).toEqual({ routes: [], selected: null });
  // The earpiece goes because a wired headset is in; bluetooth alone would leave it on offer.
  expect(routeChoices([speaker, earpiece, wired, bluetooth])).toEqual([bluetooth, wired, speaker]);
});

function call(fields: Partial<CallState>) {
  const did: string[] = [];
  let hear: (status: RouteStatus) => void = () => {};
  let present: AudioRoute[] = [];
  const callAudio = {
    start: (media) => did.push(`start ${media}`),
    stop: (options) => did.push(options?.busyTone ? 'busy tone' : 'stop'),
    forceSpeaker: (on) => did.push(`force ${on}`),
    // Unsubscribing puts a recorder in the listener's place, so a device change after the end
    // shows in the log as 'unheard'.
    onRoutes(listener) {
      hear = listener;
      return () => void (hear = () => did.push('unheard'));
    },
    // The answer repeats the devices last announced. move() passes it to hearDevices, which finds
    // the same list before and after and so doesn't move again.
    async choose(route) {
      did.push(route);
      return { routes: present, selected: route };
    },
  } satisfies Partial<CallAudio> as unknown as CallAudio;
  const telecomRoute = (route: AudioRoute) => void did.push(`telecom ${route}`);
  const { core } = fakeCore({ speaker: false, route: null, routes: [], ...fields }, { callAudio, telecomRoute });
  return {
    core,
    routing: createRouting(core),
    /** What the phone was asked for since the last time. */
    did: async () => {
      // Advancing by zero runs the promises behind choose() without ageing any choice.
      await vi.advanceTimersByTimeAsync(0);
      return did.splice(0);
    },
    devices(routes: AudioRoute[], selected: AudioRoute) {
      present = routes;
      hear({ routes, selected });
    },
  };
}

it('follows a headset, and leaves it for what the user chooses', async () => {
  const { core, routing, did, devices } = call({});
  routing.start();
  expect(await did()).toEqual(['start audio', 'force false']);
  devices(plain, earpiece);
  expect(await did()).toEqual([]);
  devices([bluetooth, ...plain], earpiece);
  expect(await did()).toEqual([bluetooth]);
  expect(core.state()).toMatchObject({ route: bluetooth, routes: [bluetooth, ...plain], speaker: false });
  routing.setSpeaker(true);
  expect(await did()).toEqual([speaker]);
  expect(core.state().speaker).toBe(true);
  // Leaving the loudspeaker leads to the first private route in ROUTE_ORDER, here bluetooth and
  // not the ear.
  routing.setSpeaker(false);
  expect(await did()).toEqual([bluetooth]);

  devices(plain, earpiece); // the battery is empty
  expect(await did()).toEqual([earpiece]);
  // The user chose and the headset vanished in this same instant, and either would hold it off. It
  // is taken all the same, because it was in use when it went and is remembered as lost.
  devices([bluetooth, ...plain], earpiece);
  expect(await did()).toEqual([bluetooth]);

  expect(routing.end({ busyTone: true })).toBe(true);
  devices(plain, earpiece);
  expect(await did()).toEqual(['busy tone', 'unheard']);
  expect(routing.end({ busyTone: true })).toBe(false);
});

it('leaves the sound to the telecom service from its first word on', async () => {
  const { core, routing, did, devices } = call({ kind: 'video', speaker: true });
  // Before start() the call doesn't have the sound, so this word is ignored and doesn't count as
  // the first.
  routing.hearTelecom({ route: earpiece, routes: plain });
  expect(await did()).toEqual([]);
  routing.start();
  // The first word that counts finds a video call at the ear and moves it to the loudspeaker,
  // through telecomRoute and not through choose().
  routing.hearTelecom({ route: earpiece, routes: plain });
  expect(await did()).toEqual(['start video', 'force true', 'telecom speaker']);
  // A later word is only shown, so the earpiece now stays. The wired headset that the phone's
  // devices then report is ignored.
  routing.hearTelecom({ route: earpiece, routes: plain });
  devices([wired, ...plain], wired);
  expect(await did()).toEqual([]);
  expect(core.state()).toMatchObject({ route: earpiece, speaker: false });
});

it('does not take a video call from a headset that the telecom service has found', async () => {
  const { routing, did } = call({ kind: 'video', speaker: true });
  routing.start();
  // The private route here is bluetooth, and only a call that would end at the earpiece is sent to
  // the loudspeaker.
  routing.hearTelecom({ route: bluetooth, routes: [bluetooth, ...plain] });
  expect(await did()).toEqual(['start video', 'force true']);
});

it('looks again for the headset that the user has just allowed', async () => {
  const { core, routing, did, devices } = call({});
  routing.reopen();
  routing.start();
  devices(plain, earpiece);
  routing.setRoute(speaker);
  await did();
  // Clearing the routes makes the headset count as a newcomer when it is next reported. The
  // speaker flag stays, hence 'force true' on the new start, and bluetooth is marked as lost, so
  // the choice made just now doesn't hold it off.
  routing.reopen();
  expect(core.state()).toMatchObject({ routes: [], route: null });
  devices([bluetooth, ...plain], speaker);
  expect(await did()).toEqual(['stop', 'start audio', 'force true', bluetooth]);
});
