/*
 * Builds small MP4 files in memory for tests. Everything ends in joined, which puts texts and
 * bytes one after another; box adds a header to that, and boxes are nested by passing one as a
 * part of another.
 */
import { bytesIn } from './bytes';

type Part = Uint8Array | string;

export function joined(...parts: Part[]): Uint8Array<ArrayBuffer> {
  const pieces = parts.map((part) => (typeof part === 'string' ? bytesIn(part) : part));
  const whole = new Uint8Array(pieces.reduce((length, piece) => length + piece.length, 0));
  let at = 0;
  for (const piece of pieces) {
    whole.set(piece, at);
    at += piece.length;
  }
  return whole;
}

export function uint32(...values: number[]): Uint8Array {
  // DataView writes the high byte first unless told otherwise, which is the order MP4 uses.
  const view = new DataView(new ArrayBuffer(values.length * 4));
  values.forEach((value, i) => view.setUint32(i * 4, value));
  return new Uint8Array(view.buffer);
}

export function box(type: string, ...parts: Part[]): Uint8Array {
  const content = joined(...parts);
  // The size counts its own 8 bytes of header: 12 bytes of content give 20.
  return joined(uint32(8 + content.length), type, content);
}

/** The same with its size in 64 bits. */
export function longBox(type: string, ...parts: Part[]): Uint8Array {
  const content = joined(...parts);
  // A size of 1 says that the real one follows the type as 64 bits, which makes the header 16
  // bytes. The upper half stays 0.
  return joined(uint32(1), type, uint32(0, 16 + content.length), content);
}

export const track = (handler: string, ...more: Part[]): Uint8Array =>
  box('trak', box('mdia', box('hdlr', uint32(0, 0), handler), ...more));

/**
 * With 1000 units a second, the length is given in milliseconds.
 */
export const lengthInMs = (ms: number): Uint8Array => box('mvhd', uint32(0, 0, 0, 1000, ms));

export const FTYP = box('ftyp', 'isom', uint32(512));

/** A video with picture and sound and whatever else its movie box is given. */
export const video = (...movieParts: Part[]): Uint8Array =>
  joined(
    FTYP,
    box('mdat', 'picture and sound'),
    box('moov', lengthInMs(5_000), track('vide'), track('soun'), ...movieParts),
  );
