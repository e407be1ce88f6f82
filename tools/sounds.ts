import { writeFileSync } from 'node:fs';
import { join } from 'node:path';

// Makes the sounds of the app's notifications. Run it by hand after a change: npx tsx tools/sounds.ts

type Note = { at: number; pitch: number; loud?: number };

const RATE = 16_000;
const [A4, B4, D5, E5, FIS5, A5] = [440, 493.88, 587.33, 659.26, 739.99, 880];

/** Swings with the vibration of a ring, two strokes in 2.8 seconds, and ends in silence: it can go round without a seam. */
const ring: Note[] = [
  ...stroke(0, A4, D5, FIS5),
  ...stroke(1, D5, FIS5, A5),
  ...stroke(2.8, B4, D5, FIS5),
  ...stroke(3.8, A5, E5, D5),
];
const message: Note[] = [
  { at: 0, pitch: D5 },
  { at: 0.11, pitch: A5, loud: 0.8 },
];

/** Three notes, one after the other and left to sound. */
function stroke(at: number, ...pitches: number[]): Note[] {
  return pitches.map((pitch, index) => ({ at: at + index * 0.14, pitch, loud: 0.8 + index * 0.1 }));
}

/** Parts of a wooden bar under a soft mallet: how high above the note, how loud, and how long until they have faded (s). */
const partials = [
  { times: 1, loud: 1, fades: 0.34 },
  { times: 1.003, loud: 0.5, fades: 0.42 }, // beats slowly against the first, which makes it warm
  { times: 2, loud: 0.16, fades: 0.16 },
  { times: 4, loud: 0.12, fades: 0.05 },
];

function render(notes: Note[], seconds: number): Float64Array {
  const samples = new Float64Array(Math.round(seconds * RATE));
  for (const { at, pitch, loud = 1 } of notes) {
    for (let index = Math.round(at * RATE); index < samples.length; index++) {
      const time = index / RATE - at;
      const attack = Math.min(1, time / 0.008);
      for (const partial of partials) {
        const wave = Math.sin(2 * Math.PI * pitch * partial.times * time);
        samples[index] = (samples[index] ?? 0) + loud * attack * partial.loud * wave * Math.exp(-time / partial.fades);
      }
    }
  }
  const peak = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  const fadeOut = 0.08 * RATE;
  return samples.map((sample, index) => (0.8 * sample * Math.min(1, (samples.length - index) / fadeOut)) / peak);
}

/** One channel of 16 bits. */
function wav(samples: Float64Array): Buffer {
  const file = Buffer.alloc(44 + samples.length * 2);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(samples.length * 2, 40);
  samples.forEach((sample, index) => file.writeInt16LE(Math.round(sample * 32_767), 44 + index * 2));
  return file;
}

const save = (name: string, sound: Buffer) => writeFileSync(join('assets', 'sounds', `${name}.wav`), sound);

const ringtone = wav(render(ring, 5.6));
save('velmora_ringtone', ringtone);
save('incallmanager_ringtone', ringtone); // the same ring while the app is in front
save('velmora_message', wav(render(message, 0.8)));
