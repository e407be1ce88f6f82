import type { Capture } from '@/platform/sound/webrtc.types';

type Refusal = Extract<Capture, { status: 'denied' }>;

/** What to say of a refusal. Only the settings of the system can undo one that is final. */
export const REFUSED_LINES = {
  microphone: 'Voice needs your microphone. Nothing is recorded.',
  camera: 'Video needs your camera. Nothing is recorded.',
} as const;
export const BLOCKED_LINES = {
  microphone: 'Voice needs your microphone. You can allow it in Settings.',
  camera: 'Video needs your camera. You can allow it in Settings.',
} as const;

/** The user doesn't let the app use the microphone or the camera. */
export class MediaRefused extends Error {
  override name = 'MediaRefused';
  readonly isFinal: boolean;
  readonly line: string;
  constructor({ what = 'microphone', isFinal = false }: Refusal) {
    super('The microphone or the camera was refused.');
    this.isFinal = isFinal;
    this.line = (isFinal ? BLOCKED_LINES : REFUSED_LINES)[what];
  }
}
