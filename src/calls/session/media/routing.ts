import type { AudioRoute } from '@/platform/audioRoutes';
import type { SessionCore } from '../sessionCore';

/** Where a call's sound goes. */
export type Routing = {
  /** Takes the phone's sound over, once the microphone is open. */
  start(): void;
  /** The user's choice. */
  setRoute(route: AudioRoute): void;
  setSpeaker(on: boolean): void;
  /** Looks for headsets again. */
  reopen(): void;
  /** Hears where the phone's telecom service sends the sound. */
  hearTelecom(report: unknown): void;
  /** Gives the sound back, after the busy tone if that is asked for. Answers whether it had been taken. */
  end(options: { busyTone: boolean }): boolean;
};

export function createRouting(_core: SessionCore): Routing {
  return {
    start: () => {},
    setRoute: () => {},
    setSpeaker: () => {},
    reopen: () => {},
    hearTelecom: () => {},
    end: () => false,
  };
}
