import { report } from '@/backend/client/report';
import type { GrantState } from '@/platform/device/permissionGrants';
import { createStore } from '@/store';
import { type GameVoiceState, MIC_IDLE, type MicEvent, type MicState, micGesture, micOpen } from '../model/gameVoice';
import { CHECK_IN_MS, type GameVoice } from './gameVoice';
import { stopLine, type VoiceStop } from './voiceRules';

type VoiceView = Pick<GameVoiceState, 'status' | 'people' | 'heard' | 'talking' | 'mic' | 'line' | 'settings'>;

type Calls = {
  /** A new visit to the voice, not yet begun. */
  visit: () => GameVoice;
  readMic: () => Promise<GrantState>;
  askMic: () => Promise<GrantState>;
  /** A phone call runs or rings. */
  isCalling: () => boolean;
  /** The screen is on top, and the app in front or about to be: the system's own question covers it for a moment. */
  isHere: () => Promise<boolean>;
  /** Who is in the voice; null when that couldn't be read. */
  heard: () => Promise<readonly string[] | null>;
  /** The microphone stays open from now on. */
  onLock: () => void;
};

export const VOICE_OFF: VoiceView = {
  status: 'off',
  people: [],
  heard: [],
  talking: [],
  mic: MIC_IDLE,
  line: null,
  settings: false,
};

/** Push-to-talk voice as a screen offers it: at most one visit at a time. */
export function createVoiceControl(me: string, calls: Calls) {
  const state = createStore<VoiceView>(VOICE_OFF);
  const patch = (change: Partial<VoiceView>) => state.set({ ...state.get(), ...change });
  let visit: GameVoice | null = null;
  let unfollow = () => {};
  let isJoining = false;
  /** Goes on with every stop, so that what waited for an answer knows. */
  let turn = 0;

  function setMic(mic: MicState) {
    patch({ mic });
    visit?.setOpen(micOpen(mic));
  }

  function off(reason: VoiceStop | null = null) {
    const line = stopLine(reason) ?? state.get().line;
    patch({ ...VOICE_OFF, line, settings: state.get().settings });
  }

  function stop(reason: VoiceStop | null = null) {
    turn++;
    isJoining = false;
    const ended = visit;
    visit = null;
    unfollow();
    if (state.get().status !== 'off' || reason) off(reason);
    ended?.end(reason);
  }

  async function isAllowed(): Promise<boolean> {
    if ((await calls.readMic()) === 'granted') return true;
    patch({ status: 'asking', line: stopLine('mic') });
    const answer = await calls.askMic();
    if (answer === 'granted') {
      patch({ line: null });
      return true;
    }
    patch({ line: stopLine(answer === 'blocked' ? 'micBlocked' : 'mic'), settings: answer === 'blocked' });
    return false;
  }

  async function join(): Promise<void> {
    if (visit || isJoining) return;
    if (calls.isCalling()) return patch({ line: stopLine('call') });
    isJoining = true;
    const mine = ++turn;
    patch({ line: null, settings: false });
    try {
      const mayGoOn = (await isAllowed()) && (await calls.isHere()) && !calls.isCalling();
      if (mine !== turn) return; // the screen, the game or the wish has gone
      isJoining = false;
      if (mayGoOn) begin();
      else off();
    } catch (error) {
      report(error, 'gameVoice.join');
      if (mine === turn) stop('failed');
    }
  }

  function begin() {
    const begun = calls.visit();
    visit = begun;
    patch({ status: 'joining' });
    unfollow = begun.state.subscribe(() => {
      const { phase, people, talking, stopped } = begun.state.get();
      if (phase === 'ended') {
        visit = null;
        unfollow();
        return off(stopped);
      }
      const isLive = phase === 'live';
      patch({ status: phase, people, talking, heard: isLive ? people.filter((id) => id !== me) : [] });
    });
    void begun.start();
  }

  return {
    state,
    join,
    stop,
    gesture(event: MicEvent) {
      const { mic } = state.get();
      const next = micGesture(mic, event);
      if (next === mic) return;
      if (mic.mode === 'holding' && next.mode === 'locked') calls.onLock();
      setMic(next);
    },
    /** Reads who is in the voice while the user isn't, until the returned function is called. */
    listen(): () => void {
      let isOver = false;
      async function look() {
        const ids = (await calls.heard()) ?? [];
        if (!isOver && state.get().status === 'off') patch({ heard: ids.filter((id) => id !== me) });
      }
      void look();
      const beat = setInterval(look, CHECK_IN_MS);
      return () => {
        isOver = true;
        clearInterval(beat);
        if (state.get().status === 'off') patch({ heard: [] });
      };
    },
  };
}
