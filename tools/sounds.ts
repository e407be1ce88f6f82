import { writeFileSync } from 'node:fs';
import { join } from 'node:path';

// Makes the sounds of notifications and games. Run it by hand after a change: npx tsx tools/sounds.ts

type Note = { at: number; pitch: number; loud?: number };

const RATE = 16_000;
const GAME_RATE = 22_050;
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

/** Adds soft notes to what is there. */
function play(notes: Note[], samples: Float64Array, rate: number) {
  for (const { at, pitch, loud = 1 } of notes) {
    for (let index = Math.round(at * rate); index < samples.length; index++) {
      const time = index / rate - at;
      const attack = Math.min(1, time / 0.008);
      for (const partial of partials) {
        const wave = Math.sin(2 * Math.PI * pitch * partial.times * time);
        samples[index] = (samples[index] ?? 0) + loud * attack * partial.loud * wave * Math.exp(-time / partial.fades);
      }
    }
  }
}

function render(notes: Note[], seconds: number): Float64Array {
  const samples = new Float64Array(Math.round(seconds * RATE));
  play(notes, samples, RATE);
  const peak = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  const fadeOut = 0.08 * RATE;
  return samples.map((sample, index) => (0.8 * sample * Math.min(1, (samples.length - index) / fadeOut)) / peak);
}

/** One channel of 16 bits. */
function wav(samples: Float64Array, rate = RATE): Buffer {
  const file = Buffer.alloc(44 + samples.length * 2);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(rate * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(samples.length * 2, 40);
  samples.forEach((sample, index) => file.writeInt16LE(Math.round(sample * 32_767), 44 + index * 2));
  return file;
}

const save = (name: string, sound: Buffer) => writeFileSync(join('assets', 'sounds', `${name}.wav`), sound);

const RING_FOR_S = 40;
const round = render(ring, 5.6);
const rounds = Array.from({ length: Math.floor((RING_FOR_S * RATE) / round.length) }, () => [...round]).flat();
save('velmora_ringtone', wav(Float64Array.from(rounds))); // a notification plays it once
save('incallmanager_ringtone', wav(round)); // the same ring while the app is in front, which goes round
save('velmora_message', wav(render(message, 0.8)));

/** Something small that is hit: a burst of dull noise, and a few partials that fade at once. */
type Hit = { at?: number; pitch: number; body: Body; loud?: number };
type Body = { partials: [times: number, loud: number][]; noise: number; fades: number };

const bone: Body = {
  partials: [
    [1, 1],
    [2.7, 0.5],
    [5.1, 0.25],
  ],
  noise: 2.2,
  fades: 0.02,
};
const wood: Body = {
  partials: [
    [1, 1],
    [2.7, 0.4],
    [5.1, 0.15],
  ],
  noise: 1.2,
  fades: 0.05,
};
const felt: Body = {
  partials: [
    [1, 1],
    [1.6, 0.4],
  ],
  noise: 5,
  fades: 0.03,
};

/** The same chance each time, so that a file changes only with its recipe. */
function seeded() {
  let state = 7;
  return () => (state = (state * 1_664_525 + 1_013_904_223) >>> 0) / 2 ** 31 - 1;
}

function hit(hits: Hit[], samples: Float64Array) {
  const random = seeded();
  for (const { at = 0, pitch, body, loud = 1 } of hits) {
    let dull = 0;
    for (let index = Math.round(at * GAME_RATE); index < samples.length; index++) {
      const time = index / GAME_RATE - at;
      dull += 0.35 * (random() - dull);
      let wave = body.noise * dull * Math.exp(-time / 0.006);
      for (const [times, part] of body.partials) {
        wave += part * Math.sin(2 * Math.PI * pitch * times * time) * Math.exp((-time * Math.sqrt(times)) / body.fades);
      }
      samples[index] = (samples[index] ?? 0) + loud * Math.min(1, time / 0.0006) * wave;
    }
  }
}

/** A breath of air that swells and goes: a card, a bottle that turns. */
function swish(from: number, to: number, loud: number, samples: Float64Array) {
  const random = seeded();
  let [low, lower] = [0, 0];
  for (let index = Math.round(from * GAME_RATE); index < Math.min(samples.length, to * GAME_RATE); index++) {
    const part = (index / GAME_RATE - from) / (to - from);
    low += (0.25 + 0.25 * part) * (random() - low);
    lower += 0.06 * (low - lower);
    samples[index] = (samples[index] ?? 0) + loud * (low - lower) * Math.sin(Math.PI * part) ** 2;
  }
}

/** How loud its loudest 50 ms are. The ear sums, so equal peaks would not do; and it hears less of what is low. */
function loudness(samples: Float64Array): number {
  const span = Math.round(0.05 * GAME_RATE);
  let [sum, most, before] = [0, 0, 0];
  const heard = samples.map((sample) => {
    const high = sample - 0.8 * before;
    before = sample;
    return high ** 2;
  });
  heard.forEach((power, index) => {
    sum += power - (heard[index - span] ?? 0);
    most = Math.max(most, sum / span);
  });
  return Math.sqrt(most);
}

type Recipe = { seconds: number; hits?: Hit[]; notes?: Note[]; air?: [from: number, to: number, loud: number] };

const [D4, FIS4, CIS5, D6] = [293.66, 369.99, 554.37, 1174.66];
/** The hand shakes first; the hits come with the pictures of the throw, softer each time. */
const shaken = [0.02, 0.13, 0.21, 0.33, 0.42, 0.55, 0.64].map((at, index) => {
  return { at, pitch: 1250 + 90 * ((index * 5) % 7), body: bone, loud: 0.3 };
});
const thrown = [1.17, 1.67, 1.97, 2.13].map((at, index) => ({
  at,
  pitch: 1500 + 120 * index,
  body: bone,
  loud: 0.62 ** index,
}));

const effects: Record<string, Recipe> = {
  dice_throw: {
    seconds: 2.4,
    hits: [...shaken, ...thrown, ...thrown.map((one) => ({ ...one, body: wood, pitch: 260 }))],
  },
  reveal: {
    seconds: 0.7,
    notes: [
      { at: 0, pitch: D5 },
      { at: 0.09, pitch: FIS5 },
      { at: 0.18, pitch: D6, loud: 0.7 },
    ],
  },
  win: { seconds: 0.9, notes: [D5, FIS5, A5, D6].map((pitch, index) => ({ at: index * 0.09, pitch })) },
  lose: {
    seconds: 0.8,
    notes: [
      { at: 0, pitch: FIS4 },
      { at: 0.16, pitch: D4 },
    ],
  },
  tie: {
    seconds: 0.7,
    notes: [
      { at: 0, pitch: A5, loud: 0.8 },
      { at: 0.12, pitch: A5, loud: 0.8 },
    ],
  },
  start: {
    seconds: 0.7,
    notes: [
      { at: 0, pitch: A4 },
      { at: 0.1, pitch: D5 },
      { at: 0.2, pitch: A5 },
    ],
  },
  join: {
    seconds: 0.45,
    notes: [
      { at: 0, pitch: FIS5 },
      { at: 0.07, pitch: A5 },
    ],
  },
  turn: {
    seconds: 0.5,
    notes: [
      { at: 0, pitch: A5 },
      { at: 0.1, pitch: FIS5 },
    ],
  },
  place: { seconds: 0.25, hits: [{ pitch: 520, body: wood }] },
  drop: {
    seconds: 0.35,
    hits: [
      { pitch: 390, body: wood },
      { at: 0.09, pitch: 410, body: wood, loud: 0.4 },
      { at: 0.14, pitch: 420, body: wood, loud: 0.15 },
    ],
  },
  seeds: {
    seconds: 0.35,
    hits: [0, 0.05, 0.08, 0.14].map((at, index) => ({
      at,
      pitch: 1500 + 170 * index,
      body: bone,
      loud: 1 - index * 0.2,
    })),
  },
  wall: {
    seconds: 0.3,
    hits: [
      { pitch: 210, body: wood },
      { at: 0.03, pitch: 330, body: wood, loud: 0.5 },
    ],
  },
  card: { seconds: 0.22, air: [0, 0.16, 3], hits: [{ at: 0.13, pitch: 240, body: felt, loud: 0.35 }] },
  correct: {
    seconds: 0.55,
    notes: [
      { at: 0, pitch: D5 },
      { at: 0.08, pitch: A5 },
    ],
  },
  wrong: {
    seconds: 0.4,
    notes: [
      { at: 0, pitch: CIS5 / 2, loud: 0.8 },
      { at: 0.09, pitch: D4 / 1.122 },
    ],
  },
  pick: { seconds: 0.12, hits: [{ pitch: 880, body: wood }] },
  tick: { seconds: 0.06, hits: [{ pitch: 2600, body: { ...bone, fades: 0.009 } }] },
  spin: {
    seconds: 0.9,
    air: [0, 0.85, 2],
    hits: [0.05, 0.2, 0.38, 0.6].map((at) => ({ at, pitch: 1900, body: bone, loud: 0.12 })),
  },
  stone_1: {
    seconds: 0.15,
    hits: [
      { pitch: 1900, body: bone },
      { pitch: 310, body: wood, loud: 0.4 },
    ],
  },
  stone_2: {
    seconds: 0.15,
    hits: [
      { pitch: 2080, body: bone },
      { pitch: 330, body: wood, loud: 0.4 },
    ],
  },
  stone_3: {
    seconds: 0.15,
    hits: [
      { pitch: 1760, body: bone },
      { pitch: 290, body: wood, loud: 0.4 },
    ],
  },
  stone_take: {
    seconds: 0.4,
    hits: [0, 0.06, 0.1, 0.17].map((at, index) => ({
      at,
      pitch: 1700 + 140 * ((index * 3) % 4),
      body: bone,
      loud: 1 - 0.2 * index,
    })),
  },
};

/** From silence to silence, as loud to the ear as all the others. */
function effect({ seconds, hits = [], notes = [], air }: Recipe): Float64Array {
  const samples = new Float64Array(Math.round(seconds * GAME_RATE));
  hit(hits, samples);
  play(notes, samples, GAME_RATE);
  if (air) swish(...air, samples);
  const fadeOut = Math.min(0.02, seconds / 4) * GAME_RATE;
  const faded = samples.map((sample, index) => sample * Math.min(1, (samples.length - 1 - index) / fadeOut));
  const peak = faded.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  const gain = Math.min(0.09 / loudness(faded), 0.95 / peak);
  return faded.map((sample) => sample * gain);
}

/**
 * 40 s that go round under a game: slow chords that swell and sink, and a few high notes that make no melody. It begins
 * and ends in near silence, for a page leaves some milliseconds of nothing where it goes round.
 */
function music(): Float64Array {
  const [SLOW, CHORDS] = [
    8,
    [
      [D4 / 2, D4, FIS4, A4],
      [B4 / 4, B4 / 2, D4, FIS4],
      [392 / 4, 392 / 2, B4 / 2, D4],
      [A4 / 4, A4 / 2, CIS5 / 2, E5 / 2],
      [D4 / 2, A4 / 2, D4, FIS4],
    ],
  ] as const;
  const samples = new Float64Array(SLOW * CHORDS.length * GAME_RATE);
  CHORDS.forEach((chord, place) => {
    const [from, to] = [Math.max(0, place * SLOW - 1.5), Math.min(SLOW * CHORDS.length, (place + 1) * SLOW + 1.5)];
    chord.forEach((pitch, voice) => {
      for (let index = Math.round(from * GAME_RATE); index < to * GAME_RATE && index < samples.length; index++) {
        const time = index / GAME_RATE;
        const swell = Math.sin((Math.PI * (time - from)) / (to - from)) ** 1.3;
        const breath = 1 + 0.25 * Math.sin(time * (0.7 + voice * 0.23) + voice);
        const wave = Math.sin(2 * Math.PI * pitch * time) + 0.5 * Math.sin(2 * Math.PI * pitch * 1.002 * time + 1);
        samples[index] = (samples[index] ?? 0) + (0.2 * swell * breath * wave) / (1 + voice * 0.3);
      }
    });
  });
  const high = [A5, D5, FIS5, B4, D5, A4, FIS5, E5, A4, D5, FIS5, A4];
  play(
    high.map((pitch, index) => ({ at: 1.7 + index * 3.1 + (index % 3) * 0.35, pitch, loud: 0.16 })),
    samples,
    GAME_RATE,
  );
  const peak = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  const edge = 1.2 * GAME_RATE;
  return samples.map(
    (sample, index) => (0.7 * sample * Math.min(1, index / edge, (samples.length - 1 - index) / edge)) / peak,
  );
}

for (const [name, recipe] of Object.entries(effects)) save(`games/${name}`, wav(effect(recipe), GAME_RATE));
save('games/music', wav(music(), GAME_RATE));
