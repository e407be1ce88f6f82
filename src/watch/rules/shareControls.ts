/** What a viewer knows of the player of whoever shares their screen. Positions are in seconds. */
export type ScreenClock = {
  at: number;
  playing: boolean;
  /** The duration, once it is known. */
  d: number | null;
  v: number;
  /** There is something on that player. */
  item: boolean;
  /** The app is in front there. */
  front: boolean;
  heardMs: number;
};

export type ShareState = 'none' | 'waiting' | 'quiet' | 'nothing-on' | 'ready' | 'away';

const QUIET_MS = 7_000;
export const SKIP_S = 10;

/** Whether a viewer of a shared screen can control the player there. */
export function shareControls(input: {
  watchingScreen: boolean;
  clock: ScreenClock | null;
  nowMs: number;
}): ShareState {
  const { watchingScreen, clock, nowMs } = input;
  if (!watchingScreen) return 'none';
  if (!clock) return 'waiting';
  if (nowMs - clock.heardMs > QUIET_MS) return 'quiet';
  if (!clock.item) return 'nothing-on';
  return clock.front ? 'ready' : 'away';
}

export const controlsShown = (state: ShareState): boolean => ['ready', 'away', 'quiet'].includes(state);
export const controlsLive = (state: ShareState): boolean => state === 'ready';

export function shareControlsLine(state: ShareState, name: string): string | null {
  switch (state) {
    case 'waiting':
      return `Waiting to hear from ${name}'s Watch.`;
    case 'nothing-on':
      return `Nothing is on ${name}'s Watch player, so there is nothing to play or pause from here. Whatever they open in another app, only they can control.`;
    case 'away':
      return `${name} is in another app. Play and pause from here only work on Watch's own player, so they control this one.`;
    case 'quiet':
      return `${name}'s Watch isn't answering just now. Play and pause from here only work on Watch's own player while it is open.`;
    default:
      return null;
  }
}

/** Where the player there is by now. */
export function shareAt({ at, playing, d, heardMs }: ScreenClock, nowMs: number): number {
  const now = at + (playing ? Math.max(0, nowMs - heardMs) / 1000 : 0);
  return d === null ? now : Math.min(now, d);
}

/** What a press on a viewer's phone asks of the player there. */
export function sharePress(
  clock: ScreenClock,
  kind: 'toggle' | 'back' | 'forward',
  nowMs: number,
): { kind: 'play' | 'pause' | 'seek'; at: number; playing: boolean } {
  const at = shareAt(clock, nowMs);
  const { playing, d } = clock;
  if (kind === 'toggle') return { kind: playing ? 'pause' : 'play', at, playing: !playing };
  const to = Math.max(0, at + (kind === 'back' ? -SKIP_S : SKIP_S));
  return { kind: 'seek', at: d === null ? to : Math.min(to, d), playing };
}

/** Whether this phone's player follows what others press. */
export const takesShareControl = (input: { together: boolean; sharingScreen: boolean; hasItem: boolean }): boolean =>
  input.together || (input.sharingScreen && input.hasItem);
