import { drift, rateRefused, stalled } from '../rules/drift';
import { itemKey } from '../rules/items';
import type { Core } from './core';
import type { createPlayerReports } from './playerReports';

/** Keeps a player in step with its room: a little faster or slower, or by a skip. */
export function createPace(room: Core, reports: Pick<ReturnType<typeof createPlayerReports>, 'isBusy' | 'isHolding'>) {
  const { is } = room;
  const rate = { key: '', asked: 1, askedMs: 0, refused: false };
  let lastSeekMs = 0;
  /** Where a correcting skip went, until the player plays from there. */
  let seek: { to: number; ms: number } | null = null;
  let leadS = 0;

  function setRate(wanted: number) {
    if (wanted === rate.asked) return;
    rate.asked = wanted;
    rate.askedMs = Date.now();
    is.player?.rate?.(wanted);
  }

  function keepUp(at: number, reported: number | undefined, nowMs: number) {
    const opened = room.opened.get();
    if (!opened) return;
    if (!room.isTogether() || room.isLive()) return setRate(1);
    const key = `${opened.key} ${itemKey(opened.item)}`;
    if (rate.key !== key) Object.assign(rate, { key, asked: 1, refused: false });
    if (rateRefused(rate.asked, reported, rate.askedMs, nowMs)) rate.refused = true;
    if (room.relay.get().role !== 'off') return setRate(1);
    const isStill = reports.isBusy() || stalled(is.sample, at, nowMs, room.playing.get());
    if (seek && !isStill && at > seek.to) {
      leadS = Math.max(0, (nowMs - seek.ms) / 1000 - (at - seek.to));
      seek = null;
    }
    if (!room.othersHere()) {
      // nobody is waiting, so the room is where this player is
      if (is.intent.playing && !reports.isHolding()) is.intent = { ...is.intent, at, stampMs: nowMs };
      return setRate(1);
    }
    const canNudge = Boolean(is.player?.rate) && !rate.refused;
    const step = drift(is.intent, at, nowMs, lastSeekMs, { canNudge, rate: rate.asked, buffering: isStill, leadS });
    if (step.kind === 'rate') setRate(step.rate);
    if (step.kind !== 'seek') return;
    const to = Math.min(step.at, room.duration.get() ?? step.at);
    lastSeekMs = nowMs;
    is.lastApplyMs = nowMs;
    is.hasObeyed = false;
    is.sample = null;
    seek = { to, ms: nowMs };
    setRate(1);
    is.player?.seek(to);
  }

  return {
    keepUp,
    /** The player was sent elsewhere. */
    reset: () => void (seek = null),
  };
}
