/** Stands for this phone's own user among those who speak. */
export const SELF = 'self';

export const SPEAK_POLL_MS = 250;
const SPEAK_LEVEL = 0.02;
const SPEAK_ATTACK_MS = 150;
const SPEAK_RELEASE_MS = 600;

type Track = { loudSince: number | null; lastLoud: number | null; speaking: boolean };

const quiet = (): Track => ({ loudSince: null, lastLoud: null, speaking: false });

/** Tells who speaks from how loud they are: a knock is no speech, and a breath doesn't end it. */
export class SpeakingDetector {
  private readonly tracks = new Map<string, Track>();
  private readonly level: number;
  private readonly attack: number;
  private readonly release: number;

  constructor({ level = SPEAK_LEVEL, attack = SPEAK_ATTACK_MS, release = SPEAK_RELEASE_MS } = {}) {
    this.level = level;
    this.attack = attack;
    this.release = release;
  }

  /** Takes the present levels, from 0 to 1, and answers who speaks. */
  step(levels: ReadonlyMap<string, number>, now: number, silenced: readonly string[] = []): string[] {
    for (const id of this.tracks.keys()) if (!levels.has(id)) this.tracks.delete(id);
    return [...levels.keys()].filter((id) => {
      if (silenced.includes(id)) this.silence(id);
      else this.hear(this.trackOf(id), levels.get(id) ?? 0, now);
      return this.trackOf(id).speaking;
    });
  }

  silence(id: string): void {
    this.tracks.set(id, quiet());
  }

  reset(): void {
    this.tracks.clear();
  }

  private trackOf(id: string): Track {
    const track = this.tracks.get(id) ?? quiet();
    this.tracks.set(id, track);
    return track;
  }

  private hear(track: Track, level: number, now: number) {
    if (level >= this.level && Number.isFinite(level)) {
      track.lastLoud = now;
      track.loudSince ??= now;
      if (now - track.loudSince >= this.attack) track.speaking = true;
    } else {
      track.loudSince = null;
      if (track.lastLoud === null || now - track.lastLoud >= this.release) track.speaking = false;
    }
  }
}

export const sameSpeakers = (a: readonly string[], b: readonly string[]): boolean =>
  a.length === b.length && b.every((id) => a.includes(id));
