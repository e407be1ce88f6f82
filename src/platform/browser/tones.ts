/** A tone is played over and over: notes at a pitch (Hz), each from and to a time (s), in a round of so many seconds. */
type Tone = { round: number; notes: { pitch: number; from: number; to: number }[] };

const tones = {
  ringback: { round: 5, notes: [{ pitch: 425, from: 0, to: 1 }] },
  busy: { round: 0.5, notes: [{ pitch: 425, from: 0, to: 0.25 }] },
  ringtone: {
    round: 3,
    notes: [
      { pitch: 659, from: 0, to: 0.28 },
      { pitch: 784, from: 0.3, to: 0.58 },
      { pitch: 988, from: 0.6, to: 1.2 },
    ],
  },
} satisfies Record<string, Tone>;

/** Plays a tone until the returned function is called, or for so many seconds. */
export function playTone(name: keyof typeof tones, seconds = Infinity): () => void {
  const context = new AudioContext();
  const tone: Tone = tones[name];
  const buffer = context.createBuffer(1, tone.round * context.sampleRate, context.sampleRate);
  buffer.copyToChannel(samplesOf(tone, context.sampleRate), 0);
  const player = new AudioBufferSourceNode(context, { buffer, loop: true });
  player.connect(context.destination);
  player.start();
  if (seconds < Infinity) player.stop(seconds);
  const close = () => void (context.state !== 'closed' && context.close());
  player.addEventListener('ended', close);
  return close;
}

function samplesOf({ round, notes }: Tone, rate: number) {
  const samples = new Float32Array(round * rate);
  for (const { pitch, from, to } of notes) {
    for (let at = Math.floor(from * rate); at < to * rate; at++) {
      const time = at / rate;
      // Fading in and out over a hundredth of a second keeps the ends from clicking.
      const loudness = Math.min(1, (time - from) * 100, (to - time) * 100);
      samples[at] = 0.2 * loudness * Math.sin(2 * Math.PI * pitch * time);
    }
  }
  return samples;
}
