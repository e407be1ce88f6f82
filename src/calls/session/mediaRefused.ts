import type { Capture } from '@/platform/sound/webrtc.types';

type Refused = Extract<Capture, { status: 'denied' }>['blocked'];

/** The user doesn't let the app use the microphone or the camera. `blocked` names what they aren't asked for any more. */
export class MediaRefused extends Error {
  override name = 'MediaRefused';
  constructor(readonly blocked: Refused) {
    super('The microphone or the camera was refused.');
  }
}

/** What to say when only the settings of the system can allow it. */
export const BLOCKED_LINES: Readonly<Record<NonNullable<Refused>, string>> = {
  microphone: 'Voice needs your microphone. You can allow it in Settings.',
  camera: 'Video needs your camera. You can allow it in Settings.',
};
