import { createContext, useContext } from 'react';

/** How far a new person has come. A step only ever moves forward. */
export type JourneyStep = 'intro' | 'circle' | 'permissions' | 'done';
export type JourneyEvent = 'profile-created' | 'intro-seen' | 'circle-chosen' | 'permissions-done';

/** Where the user stands between opening the app and being at home in it. */
export type Journey =
  | { kind: 'booting' }
  | { kind: 'profile-error' }
  | { kind: 'signed-out' | 'needs-code' | 'needs-password' | 'needs-profile' | 'ready'; invite: string | null }
  | { kind: 'onboarding'; step: Exclude<JourneyStep, 'done'>; invite: string | null };

export type JourneyContextValue = {
  journey: Journey;
  advance(event: JourneyEvent): void;
  /** The room code, or "person:" and a personal code, that waits until the user has arrived. */
  invite: string | null;
  keepInvite(code: string): void;
  clearInvite(): void;
};

export const JourneyContext = createContext<JourneyContextValue | null>(null);

export function useJourney(): JourneyContextValue {
  const journey = useContext(JourneyContext);
  if (!journey) throw new Error('useJourney outside JourneyProvider');
  return journey;
}
