/*
 * Runs one user's visit to a game's voice, with a direct audio link to each other person and all
 * signalling passed through `phone`. `join` gets the microphone, opens the inbox, takes a seat and
 * then goes live with a "hello"; from there two timers repeat the check-in and the level reading.
 * Incoming signals pass through `receive` into a queue on each link, so the steps of one link
 * never overlap. Open microphones and measured levels meet in `retalk`, which writes the talkers
 * to the store. `end` is final: `isOver` is checked again after waits, so late answers change
 * nothing.
 */
import { report, reported } from '@/backend/client/report';
import { levelOf } from '@/calls/session/media/levels';
import { SELF, SPEAK_POLL_MS, SpeakingDetector } from '@/calls/session/media/speakers';
import { tuneOpus } from '@/calls/session/tuneOpus';
import { refusal } from '@/couples/data/refusal';
import type { Candidate, IceServer, Peer, Stream, WebRtc } from '@/platform/sound/webrtc.types';
import { createStore } from '@/store';
import { keepLoud, type LoudAudio } from './keepLoud';
import { linksToDrop, offersFirst, sameTalk, talkingNow, type VoiceStop } from './voiceRules';
import { type GameVoiceSignal, type HeardVoiceSignal, voiceSignalOf } from './voiceSignal';

/** How often somebody in a voice says that they are still there. */
export const CHECK_IN_MS = 10_000;

export type GameVoiceSnapshot = {
  /**
   * Moves forward only: "joining" to "live" to "ended", or straight from "joining" to "ended".
   */
  phase: 'joining' | 'live' | 'ended';
  /** User ids, the user's own first. */
  people: readonly string[];
  talking: readonly string[];
  /**
   * Stays null when the visit ended without a reason, as when the user simply left.
   */
  stopped: VoiceStop | null;
};

export type VoicePhone = {
  webrtc: Pick<WebRtc, 'openMedia' | 'createPeer'>;
  audio: LoudAudio;
  iceServers: () => Promise<IceServer[]>;
  /** Settles with its release once it hears. */
  openInbox: (hear: (message: unknown) => void) => Promise<() => void>;
  /** Takes a seat, or keeps it, and answers who has one. */
  seat: () => Promise<readonly string[]>;
  /**
   * Called once, when the visit ends, even if no seat was taken yet.
   */
  leave: () => Promise<void>;
  /** To one person, or to everybody in the voice. */
  relay: (to: string | null, signal: GameVoiceSignal) => Promise<void>;
  newId: () => string;
};

type Link = {
  /**
   * Chosen by the side that offers and taken over by the other, so both ends name the same
   * attempt.
   */
  id: string;
  connection: Peer;
  /** Which visit of the other one it leads to. */
  session: string;
  madeAt: number;
  /** Descriptions and candidates are taken one after the other. */
  work: Promise<void>;
  /** Candidates that came before the other side's description. */
  early: Candidate[];
};

/**
 * Refusals of a seat that end the visit even when it is live. Any other error ends it only while
 * joining.
 */
const REFUSED: Readonly<Record<string, VoiceStop>> = { dark: 'dark', voice_over: 'over', no_such_game: 'gone' };

export type GameVoice = ReturnType<typeof createGameVoice>;

/** One visit of the user to the voice of a game: a direct link to everybody else who is in it. */
export function createGameVoice(me: string, phone: VoicePhone) {
  // New for each visit, so the others can tell somebody who came back from somebody who never
  // left.
  const session = phone.newId();
  const state = createStore<GameVoiceSnapshot>({ phase: 'joining', people: [], talking: [], stopped: null });
  const patch = (change: Partial<GameVoiceSnapshot>) => state.set({ ...state.get(), ...change });
  const links = new Map<string, Link>();
  const detector = new SpeakingDetector();
  /** The others whose microphone is open. */
  const theirs = new Set<string>();
  /** What goes to one person arrives in its order. */
  const sent = new Map<string | null, Promise<void>>();
  const timers: ReturnType<typeof setInterval>[] = [];
  let stream: Stream | null = null;
  let closeInbox: (() => void) | null = null;
  let sound: ReturnType<typeof keepLoud> | null = null;
  // The last result of `readLevels`. Both use `SELF` for the user instead of the user id, which
  // `talkingNow` translates.
  let heard: readonly string[] = [];
  let measured: ReadonlySet<string> = new Set();
  let isOpen = false;
  let isOver = false;
  let isReading = false;

  const isLive = () => state.get().phase === 'live';

  // Each recipient has a queue of its own, and null is one too: a message to everybody keeps no
  // order with one to a single person. The catch stands inside the chain, so a failed relay is
  // reported and the next still goes out.
  function send(to: string | null, signal: GameVoiceSignal) {
    const before = sent.get(to) ?? Promise.resolve();
    sent.set(to, before.then(() => phone.relay(to, signal)).catch(reported('gameVoice.signal')));
  }

  function retalk() {
    const { people, talking } = state.get();
    const open = new Set(isOpen ? [...theirs, me] : theirs);
    const now = talkingNow({ me, people, open, heard, measured });
    // An unchanged list is not written, so the frequent level readings don't wake subscribers for
    // nothing.
    if (!sameTalk(now, talking)) patch({ talking: now });
  }

  // Puts the user first whatever the order of the seats: seated "a", me, "b" gives me, "a", "b".
  // Whoever has no seat also loses their open microphone, or they would count as talking on coming
  // back.
  function setPeople(seated: readonly string[]) {
    const others = seated.filter((id) => id !== me);
    for (const id of theirs) if (!others.includes(id)) theirs.delete(id);
    const people = [me, ...others];
    if (!sameTalk(people, state.get().people)) patch({ people });
    retalk();
  }

  // Taking the link out of the map also mutes its listeners and queued work, since they compare
  // the map's entry with their own link before acting.
  function close(userId: string) {
    links.get(userId)?.connection.close();
    links.delete(userId);
  }

  /** They are gone, or can't be heard for now. */
  function drop(userId: string) {
    close(userId);
    theirs.delete(userId);
    // Once over, `end` writes the final state itself, so the people are left alone here.
    if (!isOver) setPeople(state.get().people.filter((id) => id !== userId));
  }

  // Replaces whatever link there was to this person. Gives null before the microphone is there and
  // after the end, and callers must stop then.
  function link(userId: string, id: string, theirSession: string): Link | null {
    if (!stream || isOver) return null;
    close(userId);
    const connection = phone.webrtc.createPeer({ iceServers: servers, bundlePolicy: 'max-bundle' });
    const made: Link = {
      id,
      connection,
      session: theirSession,
      madeAt: Date.now(),
      work: Promise.resolve(),
      early: [],
    };
    links.set(userId, made);
    // The tracks go in before any offer or answer is made, so that the description includes the
    // audio.
    for (const track of stream.getAudioTracks()) connection.addTrack(track, stream);
    connection.addEventListener('icecandidate', ({ candidate }) => {
      // A null candidate only marks the end of gathering and isn't passed on.
      if (!candidate || links.get(userId) !== made) return;
      const { candidate: words, sdpMid, sdpMLineIndex } = candidate;
      send(userId, {
        session,
        kind: 'ice',
        to: userId,
        link: id,
        candidate: { candidate: words, sdpMid, sdpMLineIndex },
      });
    });
    connection.addEventListener('connectionstatechange', () => {
      if (links.get(userId) !== made) return;
      if (connection.connectionState === 'connected') sound?.loud();
      // "disconnected" is not dropped here, as it may recover. Once the link is old enough,
      // `isLinked` stops counting it and the next check-in says "hello" again.
      if (connection.connectionState === 'failed' || connection.connectionState === 'closed') drop(userId);
    });
    if (isLive() && !state.get().people.includes(userId)) setPeople([...state.get().people, userId]);
    return made;
  }

  /** What is done with a link, one thing after the other. When it fails, the link goes; a check-in makes a new one. */
  function inTurn(userId: string, id: string, act: (link: Link) => Promise<void>) {
    const held = links.get(userId);
    // A signal for an earlier attempt has another id and is ignored.
    if (held?.id !== id) return;
    // The link is compared again when its turn comes, because it may have been replaced while
    // waiting. Errors of a replaced link are swallowed, since closing it makes its pending steps
    // fail.
    held.work = held.work
      .then(() => (links.get(userId) === held ? act(held) : undefined))
      .catch((error: unknown) => {
        if (links.get(userId) !== held) return;
        report(error, 'gameVoice.receive');
        drop(userId);
      });
  }

  function offer(userId: string, theirSession: string) {
    const made = link(userId, phone.newId(), theirSession);
    if (!made) return;
    inTurn(userId, made.id, async ({ id, connection }) => {
      const { sdp } = await connection.createOffer();
      const tuned = tuneOpus(sdp);
      send(userId, { session, kind: 'offer', to: userId, link: id, sdp: tuned }); // before its candidates
      // This starts the gathering of candidates. The offer is already in this person's send queue,
      // so they arrive behind it.
      await connection.setLocalDescription({ type: 'offer', sdp: tuned });
    });
  }

  async function describe({ connection, early }: Link, type: 'offer' | 'answer', sdp: string) {
    await connection.setRemoteDescription({ type, sdp });
    // A candidate can't be added before the remote description. `splice(0)` empties the list as it
    // hands it over, so none is added twice.
    for (const candidate of early.splice(0)) await connection.addIceCandidate(candidate);
  }

  function greet(message: Extract<HeardVoiceSignal, { kind: 'hello' | 'hi' }>) {
    const { sender, kind, talk } = message;
    if (talk) theirs.add(sender);
    else theirs.delete(sender);
    const isNew = links.get(sender)?.session !== message.session;
    // A "hello" to everybody has no `to`. One with `to` says the sender has no working link to the
    // user, so the one held here is useless even if the session matches.
    const isLost = kind === 'hello' && message.to !== undefined;
    if (isNew || isLost) close(sender);
    // Only a "hello" is answered, so a greeting ends after two messages.
    if (kind === 'hello') send(sender, { session, kind: 'hi', to: sender, talk: isOpen });
    if (isLive() && !state.get().people.includes(sender)) setPeople([...state.get().people, sender]);
    // Ids are compared as text: between "noor" and "ada", "noor" offers and "ada" waits for it.
    // Without this both would offer at once.
    if (offersFirst(me, sender) && !links.has(sender)) offer(sender, message.session);
    retalk();
  }

  // Signals are taken as soon as there is a stream, also while still joining, because the inbox
  // opens before the seat is taken.
  function receive(message: unknown) {
    const signal = voiceSignalOf(message, me);
    if (!signal || isOver || !stream) return;
    const { sender } = signal;
    const held = links.get(sender);
    switch (signal.kind) {
      case 'hello':
      case 'hi':
        return greet(signal);
      case 'bye':
        // If somebody leaves and returns, the "bye" of the old session may come after the link to
        // the new one, and must not cut it.
        if (!signal.session || !held || held.session === signal.session) drop(sender); // else one of an earlier visit
        return;
      case 'talk':
        if (signal.on) theirs.add(sender);
        else {
          theirs.delete(sender);
          detector.silence(sender);
        }
        return retalk();
      case 'offer': {
        const { link: id, sdp } = signal;
        // An offer with the held id is a repeat. Any other replaces the link, and its id becomes
        // the one later candidates must carry.
        if (held?.id === id || !link(sender, id, signal.session)) return;
        return inTurn(sender, id, async (current) => {
          await describe(current, 'offer', sdp);
          const answer = await current.connection.createAnswer();
          const tuned = tuneOpus(answer.sdp);
          send(sender, { session, kind: 'answer', to: sender, link: id, sdp: tuned });
          await current.connection.setLocalDescription({ type: 'answer', sdp: tuned });
        });
      }
      case 'answer':
        return inTurn(sender, signal.link, (current) => describe(current, 'answer', signal.sdp));
      case 'ice':
        // A candidate that overtakes the description waits in `early` until `describe` adds it.
        return inTurn(sender, signal.link, async ({ connection, early }) => {
          if (connection.remoteDescription) await connection.addIceCandidate(signal.candidate);
          else early.push(signal.candidate);
        });
    }
  }

  /** Whether somebody can be heard, or soon will be. */
  function isLinked(userId: string): boolean {
    const held = links.get(userId);
    // A link that is still connecting gets 10 seconds: at 9,999 ms it counts, at 10,000 ms only
    // "connected" does.
    return !!held && (held.connection.connectionState === 'connected' || Date.now() - held.madeAt < CHECK_IN_MS);
  }

  /** Answers who is there; null when that can't be said, or the visit is over. */
  async function seat(): Promise<readonly string[] | null> {
    try {
      const seated = await phone.seat();
      if (isOver) return null;
      for (const userId of linksToDrop([...links.keys()], seated)) drop(userId);
      // While joining, the people are left to `join`, which shows them as it goes live.
      if (!isLive()) return seated;
      setPeople(seated);
      for (const userId of seated) {
        if (userId !== me && !isLinked(userId)) send(userId, { session, kind: 'hello', to: userId, talk: isOpen });
      }
      return seated;
    } catch (error) {
      if (isOver) return null;
      const reason = REFUSED[refusal(error) ?? ''];
      if (!reason) report(error, 'gameVoice.seat');
      // A failed check-in during a live talk is only reported, since the links carry the sound
      // without it; the next beat tries again.
      if (reason || !isLive()) end(reason ?? 'failed');
      return null;
    }
  }

  async function readLevels() {
    if (isReading || isOver) return;
    isReading = true;
    // The ids are fixed before the wait, so each answer still matches its person by position if
    // links change meanwhile.
    const ids = [...links.keys()];
    const [own, ...others] = await Promise.all([
      isOpen ? levelOf(links.get(ids[0] ?? ''), 'local') : null,
      ...ids.map((id) => levelOf(links.get(id), 'remote')),
    ]);
    isReading = false;
    if (isOver) return;
    const levels = new Map<string, number>();
    if (own !== null && own !== undefined) levels.set(SELF, own);
    // Null means not measured and stays out of the map. With "a" at 0.2 and "b" at null, only "a"
    // is measured, and "b" counts as talking as long as their microphone is open.
    ids.forEach((id, at) => others[at] !== null && levels.set(id, others[at] ?? 0));
    const silenced = [...(isOpen ? [] : [SELF]), ...ids.filter((id) => !theirs.has(id))];
    heard = detector.step(levels, Date.now(), silenced);
    measured = new Set(levels.keys());
    retalk();
  }

  // Filled by `join` together with `stream`. `link` refuses without a stream, so it never reads
  // the empty start value.
  let servers: IceServer[] = [];

  function end(stopped: VoiceStop | null = null) {
    if (isOver) return;
    // Queued before the seat is given up. A visit that never went live has not said "hello" to
    // everybody, so it sends no "bye".
    if (isLive()) send(null, { session, kind: 'bye' });
    isOver = true;
    for (const timer of timers) clearInterval(timer);
    phone.leave().catch(reported('gameVoice.leave'));
    for (const userId of links.keys()) close(userId);
    for (const track of stream?.getTracks() ?? []) track.stop();
    sound?.stop();
    stream = null;
    closeInbox?.();
    detector.reset();
    state.set({ phase: 'ended', people: [], talking: [], stopped });
  }

  async function join() {
    const [capture, ice] = await Promise.all([phone.webrtc.openMedia({ microphone: true }), phone.iceServers()]);
    if (capture.status === 'denied') throw new Error('The microphone was refused.');
    // `end` ran before this stream existed and couldn't stop it, so the microphone is released
    // here.
    if (isOver) {
      for (const track of capture.stream.getTracks()) track.stop();
      return;
    }
    stream = capture.stream;
    servers = ice;
    // The microphone may have been opened or closed before there was a track to switch.
    for (const track of stream.getAudioTracks()) track.enabled = isOpen;
    sound = keepLoud(phone.audio);

    // Opened before the seat is taken, so that no greeting from the others is missed in between.
    const release = await phone.openInbox(receive);
    if (isOver) return release();
    closeInbox = release;
    const seated = await seat();
    // `seat` has already ended the visit in this case.
    if (!seated) return;
    patch({ phase: 'live' });
    setPeople(seated);
    send(null, { session, kind: 'hello', talk: isOpen });
    timers.push(
      setInterval(() => void seat(), CHECK_IN_MS),
      setInterval(() => void readLevels(), SPEAK_POLL_MS),
    );
  }

  return {
    state,
    /** Never fails: a visit that can't begin ends with its reason. */
    async start(): Promise<void> {
      try {
        await join();
      } catch (error) {
        // After the end, a failure is only the echo of what was closed.
        if (isOver) return;
        report(error, 'gameVoice.start');
        end('failed');
      }
    },
    /** Opens or closes the user's microphone. */
    setOpen(on: boolean) {
      // Works before the visit is live too: the value is kept, and the first "hello" carries it.
      if (isOver || on === isOpen) return;
      isOpen = on;
      for (const track of stream?.getAudioTracks() ?? []) track.enabled = on;
      if (!on) detector.silence(SELF);
      if (isLive()) send(null, { session, kind: 'talk', on });
      retalk();
    },
    end,
  };
}
