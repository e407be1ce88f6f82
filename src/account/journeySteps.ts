import { reported } from '@/backend/client/report';
import { storage } from '@/platform/kept/storage';
import { createStore } from '@/store';
import { advance as stepAfter, isStep } from './journey';
import type { JourneyEvent, JourneyStep } from './JourneyContext';

const keyOf = (userId: string) => `velmora.journey.step.${userId}`;

/** How far each user has come on this phone. */
export function createJourneySteps() {
  const held = createStore<{ userId: string; step: JourneyStep | null } | null>(null);

  /** Reads the step of the user who is signed in now. Answers the release. */
  function follow(userId: string): () => void {
    held.set(null);
    let isWanted = true;
    void storage
      .read(keyOf(userId))
      .catch(reported('journey.step.read'))
      .then((step) => {
        if (isWanted && !held.get()) held.set({ userId, step: isStep(step) ? step : null });
      });
    return () => void (isWanted = false);
  }

  function advance(userId: string, event: JourneyEvent) {
    const current = stepOf(held.get(), userId);
    const before = current === 'unread' ? null : current;
    const step = stepAfter(before, event);
    if (step === null || step === before) return;
    held.set({ userId, step }); // at once: the next event goes on from here
    void storage.write(keyOf(userId), step).catch(reported('journey.step.write'));
  }

  return { held, follow, advance };
}

type Held = ReturnType<ReturnType<typeof createJourneySteps>['held']['get']>;

export const stepOf = (held: Held, userId: string | null): JourneyStep | null | 'unread' =>
  held && held.userId === userId ? held.step : 'unread';
