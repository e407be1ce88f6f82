import { positionNow, type WatchIntent } from './intent';

/** Where a player was, and when by this phone's clock, which stands for as long as the player loads. */
export type Sample = { at: number; ms: number };

/** After a command a player may report for so long what it did before. */
export const GRACE_MS = 1_500;
/** Between reports that are further apart the phone may have slept. */
const COMPARABLE_MS = 2_500;
const JUMP_S = 3;

const CORRECT_EVERY_MS = 4_000;
/** Beyond this a player skips; one that can't change its rate skips earlier. */
const NUDGE_S = 1;
const DRIFT_S = 0.75;
const IN_STEP_S = 0.25;
const NUDGE_DONE_S = 0.1;
const NUDGE_FAST = 1.05;
const NUDGE_SLOW = 0.95;
const LONGEST_LEAD_S = 10;

const STALL_S = 0.2;
const STALL_MS = 800;

const RATE_TOLERANCE = 0.01;

/**
 * What a player's report of playing or paused means: as the room has it, still on its way there, or somebody pressed
 * something in the player.
 */
export function readReport(
  intent: WatchIntent,
  reportedPlaying: boolean,
  nowMs: number,
  lastApplyMs: number,
): 'agrees' | 'settling' | 'decision' {
  if (reportedPlaying === intent.playing) return 'agrees';
  return nowMs - lastApplyMs < GRACE_MS ? 'settling' : 'decision';
}

/** Whether somebody has moved the player to another place. */
export function jumped(
  sample: Sample | null,
  at: number,
  nowMs: number,
  playing: boolean,
  lastApplyMs: number,
): boolean {
  if (!sample || nowMs - lastApplyMs < GRACE_MS || nowMs - sample.ms > COMPARABLE_MS) return false;
  const expected = sample.at + (playing ? (nowMs - sample.ms) / 1000 : 0);
  return Math.abs(at - expected) > JUMP_S;
}

/** Whether a player that should be playing stands still. */
export const stalled = (sample: Sample | null, at: number, nowMs: number, playing: boolean): boolean =>
  playing && sample !== null && nowMs - sample.ms >= STALL_MS && at - sample.at < STALL_S;

/** How a player gets back in step with its room. */
export type DriftStep = { kind: 'none' } | { kind: 'rate'; rate: number } | { kind: 'seek'; at: number };

type Player = {
  canNudge: boolean;
  /** What was asked of it. */
  rate: number;
  buffering: boolean;
  /** How long it took to play after the last skip. A slow line would never catch up otherwise. */
  leadS: number;
};

export function drift(
  intent: WatchIntent,
  at: number,
  nowMs: number,
  lastSeekMs: number,
  { canNudge, rate, buffering, leadS }: Player,
): DriftStep {
  const reset: DriftStep = rate === 1 ? { kind: 'none' } : { kind: 'rate', rate: 1 };
  if (!intent.playing || buffering) return reset;
  const target = positionNow(intent, nowMs);
  const behind = target - at;
  const distance = Math.abs(behind);
  if (distance > (canNudge ? NUDGE_S : DRIFT_S)) {
    if (nowMs - lastSeekMs < CORRECT_EVERY_MS) return reset;
    return { kind: 'seek', at: target + Math.min(leadS, LONGEST_LEAD_S) };
  }
  if (!canNudge || distance < (rate === 1 ? IN_STEP_S : NUDGE_DONE_S)) return reset;
  const wanted = behind > 0 ? NUDGE_FAST : NUDGE_SLOW;
  return wanted === rate ? { kind: 'none' } : { kind: 'rate', rate: wanted };
}

/** Whether a player doesn't take the rate that was asked of it. */
export function rateRefused(asked: number, reported: number | undefined, askedMs: number, nowMs: number): boolean {
  if (reported === undefined || asked === 1 || nowMs - askedMs < GRACE_MS) return false;
  return Math.abs(reported - asked) > RATE_TOLERANCE;
}
