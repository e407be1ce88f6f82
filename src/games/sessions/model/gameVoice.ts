export type MicState = {
  mode: 'idle' | 'holding' | 'locked';
  /** The next release turns a locked microphone off. */
  offOnLift: boolean;
};

export type MicEvent =
  | { type: 'press' | 'release' | 'cancel' | 'toggle' }
  /** How far from the press, in points; upwards is negative. */
  | { type: 'move'; dy: number };

export type GameVoiceState = {
  status: 'off' | 'asking' | 'joining' | 'live';
  /** User ids, one's own first; empty while off. */
  people: readonly string[];
  /** The others in voice, also while the user isn't. */
  heard: readonly string[];
  talking: readonly string[];
  mic: MicState;
  /** The sentence to show. */
  line: string | null;
  /** The microphone can only be allowed in the system's settings. */
  settings: boolean;
  join(): void;
  leave(): void;
  gesture(event: MicEvent): void;
  openSettings(): void;
};

export const MIC_IDLE: MicState = { mode: 'idle', offOnLift: false };

/** How far up a held press keeps the microphone on. */
export const LOCK_SLIDE = 64;

const LOCKED: MicState = { mode: 'locked', offOnLift: false };

/** Push to talk: hold, slide up to keep it on, tap to turn it off. The same state where nothing changes. */
export function micGesture(state: MicState, event: MicEvent): MicState {
  switch (event.type) {
    case 'press':
      if (state.mode === 'idle') return { mode: 'holding', offOnLift: false };
      return state.mode === 'locked' && !state.offOnLift ? { mode: 'locked', offOnLift: true } : state;
    case 'move':
      return state.mode === 'holding' && event.dy <= -LOCK_SLIDE ? LOCKED : state;
    case 'release':
      return state.mode === 'holding' || state.offOnLift ? MIC_IDLE : state;
    case 'cancel':
      return state.mode === 'idle' ? state : MIC_IDLE;
    case 'toggle':
      return state.mode === 'idle' ? LOCKED : MIC_IDLE;
  }
}

export const micOpen = (state: MicState): boolean => state.mode !== 'idle';

export function micLine({ mode }: MicState): string {
  if (mode === 'holding') return 'Talking. Slide up to keep the mic on.';
  return mode === 'locked' ? 'Your mic is on. Tap to turn it off.' : 'Hold to talk. Slide up to keep it on.';
}
