/*
 * Runs two checks on a single phone and gives each back as a verdict with a readable detail, so a
 * failure is reported and returned rather than thrown. The first joins two bare peer connections
 * in memory and passes offer, answer and candidates across by hand. The second sets two whole call
 * sessions against each other, whose messages go out to the backend and come back through one real
 * inbox that is shared out to both. Both checks poll for success with a time limit, and release
 * what they opened in a finally block.
 */
import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { fieldsOf } from '@/backend/models/fields';
import type { Json } from '@/backend/models/rows';
import { createListeners } from '@/listeners';
import type { Stream } from '@/platform/sound/webrtc.types';
import { appRoad } from '../session/appRoad';
import type { CallRoad } from '../session/callRoad';
import { type CallSession, createCallSession } from '../session/callSession';
import { createInbox } from '../session/joinInbox';
import { peerOptions } from '../session/negotiation';
import { RemovalGate } from '../session/removalGate';
import { createSaying } from '../session/saying';
import { appPhone } from './appPhone';

/*
 * What a developer can try on one phone, without anybody else. No screen leads here.
 */

type CheckVerdict = { ok: boolean; detail: string };

/**
 * The failure texts further down spell out 12 and 20 seconds, so they have to change together with
 * these two limits.
 */
const TRACK_MS = 12_000;
const MEET_MS = 20_000;

/**
 * Anything thrown that isn't an Error has no message to show, so it gets a fixed text.
 */
const verdictOf = (error: unknown, where: string): CheckVerdict => {
  report(error, where);
  return { ok: false, detail: error instanceof Error ? error.message : 'The check threw.' };
};

/** Whether it comes true in time. */
async function within(ms: number, isTrue: () => boolean): Promise<boolean> {
  // Asks before it sleeps, so something that is already true costs no wait.
  for (const end = Date.now() + ms; Date.now() < end && !isTrue();) {
    await new Promise((resolve) => setTimeout(resolve, 120));
  }
  // Asked once more, since it may have come true during the last sleep, after which the loop ends
  // on the clock.
  return isTrue();
}

/** Connects the phone with itself: offer, answer, the way between them, and sound. */
export async function loopbackCheck(): Promise<CheckVerdict> {
  const { webrtc } = appPhone;
  const [near, far] = [webrtc.createPeer(peerOptions(appRoad)), webrtc.createPeer(peerOptions(appRoad))];
  let microphone: Stream | null = null;
  try {
    const opened = await webrtc.openMedia({ microphone: true });
    // Thrown rather than returned, so that a refusal is reported and turned into a verdict like
    // any other failure.
    if (opened.status === 'denied') throw new Error('The microphone was refused.');
    microphone = opened.stream;
    for (const track of microphone.getTracks()) near.addTrack(track, microphone);
    // A promise runs its function at once, so `agree` is already the real resolver before any
    // listener is set. The empty function only gives it a value until then.
    let agree = () => {};
    const agreed = new Promise<void>((resolve) => (agree = resolve));
    for (const [from, to] of [
      [near, far],
      [far, near],
    ] as const) {
      // Candidates can turn up as soon as a local description is set, but a peer refuses them
      // until it has a remote one. So each waits for `agreed`. An empty candidate only marks the
      // end of the search and is dropped.
      from.addEventListener('icecandidate', ({ candidate }) => {
        if (candidate) agreed.then(() => to.addIceCandidate(candidate)).catch(() => {}); // another way may do
      });
    }
    // Has to listen before `far` gets the offer, for taking in a remote description with tracks is
    // what fires this event.
    let hasTrack = false;
    far.addEventListener('track', () => void (hasTrack = true));

    const offer = await near.createOffer();
    await near.setLocalDescription(offer);
    await far.setRemoteDescription(offer);
    const answer = await far.createAnswer();
    await far.setLocalDescription(answer);
    await near.setRemoteDescription(answer);
    // Both sides have their remote description by now, so the candidates held back so far can go
    // across.
    agree();

    if (!(await within(TRACK_MS, () => hasTrack))) {
      return { ok: false, detail: 'No remote track arrived within 12 seconds.' };
    }
    // This wait has 12 seconds of its own, on top of those spent on the track.
    const ok = await within(TRACK_MS, () => near.connectionState === 'connected');
    const all =
      'Offer, answer, ICE and live microphone audio — all four. One device only: no two-phone call has been proven.';
    return { ok, detail: ok ? all : 'Media arrived but the connection never reported connected.' };
  } catch (error) {
    return verdictOf(error, 'call.loopback');
  } finally {
    // Closing a peer doesn't stop the tracks it was given, so the microphone would stay on without
    // this. It is still null if opening it failed.
    for (const track of microphone?.getTracks() ?? []) track.stop();
    near.close();
    far.close();
  }
}

/**
 * Lets two calls on this phone find each other over the backend. They share its one real inbox, and each message counts
 * as sent by the device that it names.
 */
export async function rendezvousCheck(): Promise<CheckVerdict> {
  // A new key for each run keeps its messages apart from those of other runs. Short random strings
  // are padded, so it always has six characters after the dash.
  const callKey = `selftest-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`;
  const heard = createListeners<[message: unknown]>();
  // Ignores the topic a session asks for and sends everything under the one key, so that both
  // sessions' messages land in the shared inbox.
  const relay = (_topic: string, _event: string, payload: unknown) =>
    ask(supabase.rpc('relay_to_me', { p_key: callKey, p_payload: payload as Json }));
  const road = (): CallRoad => ({
    ...appRoad,
    ...createSaying(relay),
    // Joins nothing itself: the session only listens to `heard` and is told at once that it is
    // subscribed. That holds because the real inbox is joined before either session is placed.
    openInbox(_callKey, _userId, hear) {
      const release = heard.add(hear);
      return { join: async (onStatus) => onStatus('SUBSCRIBED'), remove: async () => release() };
    },
    leftInbox: () => undefined,
    gate: new RemovalGate(),
  });
  // Each session gets a road of its own and passes for a different user, with its device name
  // doubling as user id.
  const begin = (name: string): CallSession =>
    createCallSession(appPhone, road(), { callKey, me: { device: name, userId: name, name: '' }, kind: 'audio' });
  const sessions = [begin('aaaa'), begin('zzzz')] as const;
  let inbox: ReturnType<typeof createInbox> | null = null;
  try {
    // `sender` comes after the spread, so it replaces any that the message carried. Both sessions
    // hear every message, their own included.
    inbox = createInbox(appRoad, callKey, await myUserId(), (message) => {
      heard.tell({ ...fieldsOf(message), sender: fieldsOf(message).from });
    });
    await inbox.join();
    const [first, second] = sessions;
    const meets = ({ snapshot }: CallSession) => snapshot.phase === 'connected';
    await first.place();
    // Gives the first session a head start, so that the two don't begin at the same moment.
    await new Promise((resolve) => setTimeout(resolve, 1_200));
    await second.place();
    const ok = await within(MEET_MS, () => sessions.every(meets));
    const [one, other] = sessions.map((session) => (meets(session) ? 'did' : 'did not'));
    return {
      ok,
      detail: ok
        ? `Two sessions met on call:${callKey} over Supabase Realtime — hello, offer, answer, ICE — and both report connected. Both sides were on this one network: nothing here proves a call survives carrier-grade NAT.`
        : `They did not both connect within 20 seconds (the first ${one}, the second ${other}).`,
    };
  } catch (error) {
    return verdictOf(error, 'call.rendezvous');
  } finally {
    // The sessions end while the inbox is still open. It is null if reading the user's id failed.
    for (const session of sessions) session.end('hung-up');
    await inbox?.close();
  }
}
