import { report } from '@/backend/client/report';
import { storage } from '@/platform/storage';
import { vibration } from '@/platform/vibration';
import { createStore, useStore } from '@/store';
import { HAPTIC_MS } from './signals';

const STORED = 'velmora.sounds';

/** Whether the user wants the app's sounds and vibrations. */
const sounds = createStore(true);
let isKnown = false;

export const soundsOn = (): boolean => sounds.get();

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
  storage.write(STORED, on ? '1' : '0').catch((error: unknown) => report(error, 'sounds.save'));
}

export const useSoundsOn = () => [useStore(sounds), setSoundsOn] as const;

/** Vibrates once, when the user wants that. */
export function haptic(kind: keyof typeof HAPTIC_MS): void {
  if (soundsOn()) vibration.start(HAPTIC_MS[kind]);
}
