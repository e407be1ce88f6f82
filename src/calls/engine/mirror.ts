/*
 * Works out from the call stores and the ring whether to hold the realtime connection, play the
 * ringback and tell the phone's call service something. A change in a followed store or in the
 * sound setting runs one and the same pass, `follow`. Its helpers remember what they last did and
 * act on a difference only, so running it too often does no harm. Nothing here subscribes to the
 * ring: a change in it shows at the next `follow`.
 */
import { callSounds } from '@/backend/push/sounds';
import { isOver as hasEnded } from '../session/callPhase';
import type { CallPhase } from '../session/callState';
import type { CallStores } from './callStores';
import type { CallWorld } from './callWorld';

type Ring = 'none' | 'rung' | 'answered';

/**
 * Lets the rest of the phone follow the call: it stays connected and awake while there is one, the caller hears it ring,
 * and the phone's own call service knows of it.
 */
export function createMirror(
  world: CallWorld,
  stores: CallStores,
  ringOf: () => { progress: Ring; isUnderWay: boolean },
) {
  let release: (() => void) | null = null;
  let isRingingBack = false;
  let telecom = '';

  function hold(isLive: boolean) {
    // A second hold would overwrite `release`, and the first could never be let go.
    if (isLive === (release !== null)) return;
    release?.();
    release = isLive ? world.holdRealtime() : null;
    world.keepJsAwake(isLive);
  }

  function ringBack(on: boolean) {
    if (on === isRingingBack) return;
    isRingingBack = on;
    if (on) world.tones.startRingback();
    else world.tones.stopRingback();
  }

  function tellTelecom(phase: CallPhase | undefined, role: string | undefined) {
    if (phase && hasEnded(phase)) return; // it must not seem to dial anew
    const target = stores.target.get();
    // The target is part of the key: if it arrives after the phase, the key differs and the dial
    // still goes out.
    const now = phase ? JSON.stringify([phase, role, target?.id, target?.name]) : '';
    if (now === telecom) return;
    telecom = now;
    if (!phase) world.telecom.telecomEnd();
    else if (phase === 'connected') world.telecom.telecomActive();
    else if (role === 'caller' && target) world.telecom.telecomDial(target.id, target.name);
  }

  let isOver = false;

  function follow() {
    if (isOver) return;
    const state = stores.state.get();
    const { progress, isUnderWay } = ringOf();
    const incoming = stores.incoming.get() !== null;
    // A ring or an answer under way needs the connection before there is any call state.
    hold(state !== null || incoming || stores.answering.get() !== null || isUnderWay);
    const sounds = callSounds({
      enabled: world.sounds.on(),
      call: state,
      rung: progress !== 'none',
      answered: progress === 'answered',
      incoming,
    });
    ringBack(sounds.ringback);
    tellTelecom(state?.phase, state?.role);
  }

  const followed = [stores.state, stores.target, stores.incoming, stores.answering];
  const releases = [...followed.map(({ subscribe }) => subscribe(follow)), world.sounds.onChange(follow)];
  return {
    follow,
    stop(): void {
      // Comes first, since others still have `follow`: a late call of it would take a new hold
      // after the teardown.
      isOver = true;
      for (const end of releases) end();
      ringBack(false);
      hold(false);
      tellTelecom(undefined, undefined);
    },
  };
}
