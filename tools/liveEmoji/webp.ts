/**
 * One picture of an animation, which replaces what is in its place. Two WebP files in base 64 hold its colours and its
 * outline.
 */
export type WebpFrame = {
  x: number;
  y: number;
  width: number;
  height: number;
  ms: number;
  colours: string;
  outline: string;
};

const CLEARS_NOTHING_BLENDS_NOTHING = 0b10;
const MOVES_AND_HAS_ALPHA = 0b10010;

/** An animation without end, put together from still pictures. Places and sizes are in pixels, places even ones. */
export function webpAnimation(width: number, height: number, frames: WebpFrame[]): Buffer {
  const head = Buffer.alloc(10);
  head.writeUInt8(MOVES_AND_HAS_ALPHA);
  head.writeUIntLE(width - 1, 4, 3);
  head.writeUIntLE(height - 1, 7, 3);
  const body = [chunk('VP8X', head), chunk('ANIM', Buffer.alloc(6))]; // clear ground, no last loop
  for (const frame of frames) {
    const place = Buffer.alloc(16);
    place.writeUIntLE(frame.x / 2, 0, 3);
    place.writeUIntLE(frame.y / 2, 3, 3);
    place.writeUIntLE(frame.width - 1, 6, 3);
    place.writeUIntLE(frame.height - 1, 9, 3);
    place.writeUIntLE(frame.ms, 12, 3);
    place.writeUInt8(CLEARS_NOTHING_BLENDS_NOTHING, 15);
    const picture = [
      ...chunksOf(Buffer.from(frame.outline, 'base64')).filter(({ name }) => name === 'ALPH'),
      ...chunksOf(Buffer.from(frame.colours, 'base64')).filter(({ name }) => name === 'VP8 '),
    ];
    body.push(chunk('ANMF', Buffer.concat([place, ...picture.map(({ name, data }) => chunk(name, data))])));
  }
  return chunk('RIFF', Buffer.concat([Buffer.from('WEBP'), ...body]));
}

function chunk(name: string, data: Uint8Array): Buffer {
  const size = Buffer.alloc(4);
  size.writeUInt32LE(data.length);
  return Buffer.concat([Buffer.from(name), size, data, Buffer.alloc(data.length % 2)]);
}

/** What a WebP file is made of. */
export function chunksOf(file: Uint8Array): { name: string; data: Buffer }[] {
  const bytes = Buffer.from(file);
  const chunks = [];
  for (let at = 12; at + 8 <= bytes.length;) {
    const size = bytes.readUInt32LE(at + 4);
    chunks.push({ name: bytes.toString('latin1', at, at + 4), data: bytes.subarray(at + 8, at + 8 + size) });
    at += 8 + size + (size % 2);
  }
  return chunks;
}
