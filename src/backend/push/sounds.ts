import { report, reported } from '@/backend/client/report';
import { storage } from '@/platform/kept/storage';
import { vibration } from '@/platform/sound/vibration';
import { createStore, useStore } from '@/store';

const STORED = 'velmora.sounds';

/** Whether the user wants the app's sounds and vibrations. */
const sounds = createStore(true);
let isKnown = false;

export const soundsOn = (): boolean => sounds.get();
/** Answers the release. */
export const onSoundsChange = sounds.subscribe;

/** Takes the choice from the last time. Until then sounds are on. */
export async function loadSounds(): Promise<void> {
  if (isKnown) return;
  try {
    const stored = await storage.read(STORED);
    if (isKnown) return; // chosen anew meanwhile
    isKnown = true;
    if (stored === '0') sounds.set(false);
  } catch (error) {
    report(error, 'sounds.load');
  }
}

export function setSoundsOn(on: boolean): void {
  isKnown = true;
  sounds.set(on);
  storage.write(STORED, on ? '1' : '0').catch(reported('sounds.save'));
}

export const useSoundsOn = () => [useStore(sounds), setSoundsOn] as const;

/** How long the phone vibrates once, in milliseconds. */
export const HAPTIC_MS = { light: 12, soft: 18, firm: 40 };

/** Vibrates once, when the user wants that. */
export function haptic(kind: keyof typeof HAPTIC_MS): void {
  if (soundsOn()) vibration.start(HAPTIC_MS[kind]);
}

type CallSounds = {
  /** Whether the user wants sounds. A ring is heard all the same. */
  enabled: boolean;
  call: { role: string; phase: string } | null;
  /** The ring has reached somebody's phone. */
  rung: boolean;
  answered: boolean;
  incoming: boolean;
};

/** What a call sounds like just now: to the one who calls, and to the one who is called. */
export function callSounds({ enabled, call, rung, answered, incoming }: CallSounds) {
  return {
    ringback: enabled && call?.role === 'caller' && call.phase === 'signalling' && rung && !answered,
    ringtone: incoming && !call,
  };
}

const underWay = ['signalling', 'connecting', 'connected'];

/** The short sound for a change of a call's phase. */
export function callCue(before: string | null, after: string | null, enabled: boolean): 'connect' | 'end' | null {
  if (!enabled || before === after) return null;
  if (after === 'connected') return 'connect';
  const hasEnded = after === 'ending' || after === 'ended';
  return hasEnded && before !== null && underWay.includes(before) ? 'end' : null;
}

type Arrival = { kind: unknown; from: string | null; me: string | null; busy: boolean; enabled: boolean };

/** How the phone vibrates for a push that shows no banner. `busy` means that a call is running or ringing. */
export function arrivalHaptic({ kind, from, me, busy, enabled }: Arrival): 'firm' | 'soft' | null {
  if (!enabled || busy || (from && from === me)) return null;
  if (kind === 'flare') return 'firm';
  return kind === 'message' ? 'soft' : null;
}
