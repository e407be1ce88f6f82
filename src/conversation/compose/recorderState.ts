/** A voice note being recorded: what the finger does, and what the microphone does. */
export type RecorderState = { gesture: 'idle' | 'holding' | 'locked'; mic: 'off' | 'starting' | 'on' };

export type RecorderAction =
  | { type: 'press' | 'pressLocked' | 'lock' | 'startFailed' }
  | { type: 'started'; ok: boolean }
  | { type: 'release'; send: boolean; short: boolean };

/** What the composer has to do now. */
export type RecorderEffect = 'start' | 'send' | 'discard' | 'tooShort' | 'noMic' | 'micFailed' | null;

type Step = [next: RecorderState, effect: RecorderEffect];

export const REC_IDLE: RecorderState = { gesture: 'idle', mic: 'off' };

/** The microphone answers late, so an ending leaves nothing behind that its answer could go on with. */
export function recorder(state: RecorderState, action: RecorderAction): Step {
  const { gesture, mic } = state;
  const stay: Step = [state, null];
  switch (action.type) {
    case 'press':
      return gesture === 'idle' ? [{ gesture: 'holding', mic: 'starting' }, 'start'] : stay;
    case 'pressLocked':
      return gesture === 'idle' ? [{ gesture: 'locked', mic: 'starting' }, 'start'] : stay;
    case 'lock':
      return gesture === 'holding' ? [{ gesture: 'locked', mic }, null] : stay;
    case 'started':
      if (mic !== 'starting') return action.ok ? [state, 'discard'] : stay;
      return action.ok ? [{ gesture, mic: 'on' }, null] : [REC_IDLE, 'noMic'];
    case 'startFailed':
      return mic === 'starting' ? [REC_IDLE, 'micFailed'] : stay;
    case 'release':
      if (gesture === 'idle') return stay;
      if (!action.send) return [REC_IDLE, 'discard'];
      return [REC_IDLE, mic !== 'on' || action.short ? 'tooShort' : 'send'];
  }
}
