import { report, reported } from '@/backend/client/report';
import { setAudioMode, startAudioRecording } from '@/platform/sound/audio';
import type { Audio, AudioRecording } from '@/platform/sound/audio.types';
import { keepAwake } from '@/platform/screen/keepAwake';
import type { KeepAwake } from '@/platform/screen/keepAwake.types';
import { permissions } from '@/platform/device/permissions';
import { holdRestart } from '@/restartHold';
import { createTurns } from '@/turns';
import { peaksOf } from './peaks';
import { voicePlayer } from './voicePlayer';

const SAMPLE_MS = 80;

/** A recorded voice note: its file, its whole seconds, and how loud it is along its length, from 0 to 100. */
export type VoiceClip = { uri: string; seconds: number; peaks: number[] };

type Calls = Pick<Audio, 'setAudioMode' | 'startAudioRecording'> & {
  askForMicrophone(): Promise<boolean>;
  keepAwake: KeepAwake;
  /** Pauses the note that plays: the microphone would hear it. */
  silence(): void;
};

type Held = {
  recording: AudioRecording;
  startedAt: number;
  levels: number[];
  sampling: ReturnType<typeof setInterval>;
  letSleep(): void;
};

/**
 * Records one voice note at a time, and the newest call wins. Opening and closing the microphone take turns, so nothing
 * that an overtaken start leaves behind gets in the way of the next one.
 */
export function createRecorder({ askForMicrophone, setAudioMode, startAudioRecording, keepAwake, silence }: Calls) {
  const inTurn = createTurns();
  let latest = 0;
  let held: Held | null = null;

  function take(): Held | null {
    latest++;
    const taken = held;
    held = null;
    clearInterval(taken?.sampling);
    return taken;
  }

  async function rest(letSleep: () => void) {
    letSleep();
    await setAudioMode('playback');
  }

  async function discard(recording: AudioRecording | null, letSleep: () => void) {
    await recording?.stop().catch(() => {});
    await rest(letSleep).catch(() => {});
  }

  async function record(isWanted: () => boolean): Promise<boolean> {
    if (!isWanted() || !(await askForMicrophone()) || !isWanted()) return false;
    silence();
    const letSleep = keepAwake();
    let recording: AudioRecording | null = null;
    try {
      await setAudioMode('recording');
      if (isWanted()) recording = await startAudioRecording();
      if (recording && isWanted()) held = { recording, letSleep, startedAt: Date.now(), ...sampled(recording) };
    } finally {
      if (!held) await discard(recording, letSleep);
    }
    return held !== null;
  }

  async function finish({ recording, startedAt, levels, letSleep }: Held): Promise<VoiceClip | null> {
    const length = lengthOf(recording) || Date.now() - startedAt;
    const uri = await recording.stop().catch(reported('voice.stop'));
    await rest(letSleep).catch(reported('voice.stop'));
    return uri ? { uri, seconds: Math.max(1, Math.round(length / 1000)), peaks: peaksOf(levels) } : null;
  }

  function cancel(): void {
    const taken = take();
    if (taken) void inTurn(() => discard(taken.recording, taken.letSleep));
  }

  return {
    /** Whether it records now: not without the microphone, and not when another call came meanwhile. */
    async start(): Promise<boolean> {
      cancel();
      const mine = latest;
      return inTurn(() => record(() => mine === latest));
    },
    /** What was recorded, if anything was and could be kept. Never fails. */
    async stop(): Promise<VoiceClip | null> {
      const taken = take();
      return taken && inTurn(() => finish(taken));
    },
    /** Throws away what was recorded. */
    cancel,
  };
}

function sampled(recording: AudioRecording): Pick<Held, 'levels' | 'sampling'> {
  const levels: number[] = [];
  const sample = () => {
    try {
      const level = recording.level();
      if (level !== null && Number.isFinite(level)) levels.push(level);
    } catch {
      // The waveform does without it.
    }
  };
  return { levels, sampling: setInterval(sample, SAMPLE_MS) };
}

function lengthOf(recording: AudioRecording): number {
  try {
    return recording.lengthMs();
  } catch (error) {
    report(error, 'voice.stop');
    return 0;
  }
}

export const {
  start: startRecording,
  stop: stopRecording,
  cancel: cancelRecording,
} = createRecorder({
  setAudioMode,
  startAudioRecording,
  keepAwake() {
    const releases = [keepAwake(), holdRestart()];
    return () => releases.forEach((release) => release());
  },
  silence: voicePlayer.interrupt,
  askForMicrophone: async () => (await permissions.ask('microphone')).granted,
});
