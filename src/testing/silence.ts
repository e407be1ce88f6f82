const RATE = 3_000;

/** A sound of so many seconds, which browsers play as a film without a picture. */
export function silence(seconds: number): Uint8Array<ArrayBuffer> {
  const length = seconds * RATE;
  const file = new Uint8Array(44 + length).fill(128, 44);
  const head = new DataView(file.buffer);
  const write = (at: number, text: string) => file.set(new TextEncoder().encode(text), at);
  write(0, 'RIFF');
  head.setUint32(4, 36 + length, true);
  write(8, 'WAVEfmt ');
  head.setUint32(16, 16, true);
  head.setUint16(20, 1, true);
  head.setUint16(22, 1, true);
  head.setUint32(24, RATE, true);
  head.setUint32(28, RATE, true);
  head.setUint16(32, 1, true);
  head.setUint16(34, 8, true);
  write(36, 'data');
  head.setUint32(40, length, true);
  return file;
}
