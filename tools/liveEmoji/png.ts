/*
 * Packs RGBA pixels into a PNG with a palette of at most 255 colours. `divided` sorts the pixels
 * into groups, and `smallPng` uses a group's position in that list both as the byte written for
 * its pixels and as its entry in the palette and the alpha table, so the list's order must not
 * change in between. `chunk` wraps each part of the file.
 */
import { crc32, deflateSync } from 'node:zlib';

type Colour = [red: number, green: number, blue: number, alpha: number];
type Box = { pixels: number[]; means: Colour; spread: number; axis: number };

const AXES = [0, 1, 2, 3] as const;
/**
 * An index has to fit in one byte, and a PNG palette holds 256 entries at most.
 */
const COLOURS = 255;

/** A PNG of few colours, which the eye doesn't tell from all of them. `data` has red, green, blue and alpha in turn. */
export function smallPng(width: number, height: number, data: Uint8Array): Buffer {
  const boxes = divided(data);
  const places = new Uint8Array(width * height);
  for (const [place, { pixels }] of boxes.entries()) for (const pixel of pixels) places[pixel] = place;
  // Each row begins with a zero byte, the PNG filter type for unfiltered bytes.
  const rows = Array.from({ length: height }, (_, row) =>
    Buffer.concat([Buffer.alloc(1), places.subarray(row * width, (row + 1) * width)]),
  );
  const head = Buffer.alloc(13);
  head.writeUInt32BE(width);
  head.writeUInt32BE(height, 4);
  head.set([8, 3], 8); // eight bits that name a colour
  // The weighing in `divided` is undone here: red 200 at alpha 128 became 100.4 and 42.7, and 85 *
  // 100.4 / 42.7 rounds to 200 again. `Math.max` keeps a fully clear group from dividing by zero.
  // PNG wants the palette before `tRNS`, and both before `IDAT`.
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', head),
    chunk(
      'PLTE',
      Buffer.from(
        boxes.flatMap(({ means: [red, green, blue, alpha] }) =>
          [red, green, blue].map((part) => Math.min(255, Math.round((85 * part) / Math.max(1, alpha)))),
        ),
      ),
    ),
    chunk('tRNS', Buffer.from(boxes.map(({ means }) => Math.round(3 * means[3])))),
    chunk('IDAT', deflateSync(Buffer.concat(rows), { level: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

/** The pixels in groups of like colours: the group that varies most is divided, again and again. */
function divided(data: Uint8Array): Box[] {
  // What hardly shows hardly counts.
  const seen = Float64Array.from(data, (value, index) => {
    // `index | 3` is the place of the same pixel's alpha: 4 to 7 all give 7.
    const alpha = data[index | 3] ?? 0;
    return (index & 3) === 3 ? alpha / 3 : (value * alpha) / 255;
  });
  function box(pixels: number[]): Box {
    const means: Colour = [0, 0, 0, 0];
    for (const pixel of pixels) for (const axis of AXES) means[axis] += (seen[4 * pixel + axis] ?? 0) / pixels.length;
    const spreads = AXES.map((axis) =>
      pixels.reduce((sum, pixel) => sum + ((seen[4 * pixel + axis] ?? 0) - means[axis]) ** 2, 0),
    );
    const spread = Math.max(...spreads);
    const axis = spreads.indexOf(spread);
    return { pixels, means, spread, axis };
  }
  const boxes = [box(Array.from({ length: data.length / 4 }, (_, pixel) => pixel))];
  while (boxes.length < COLOURS) {
    const widest = boxes.reduce((most, each) => (each.spread > most.spread ? each : most));
    if (widest.spread < 1) break;
    const { pixels, means, axis } = widest;
    // Divided at the mean: 10, 10 and 40 have a mean of 20, so 40 goes alone. As the spread is at
    // least 1 here, both halves hold a pixel.
    const isLow = (pixel: number) => (seen[4 * pixel + axis] ?? 0) <= (means[axis] ?? 0);
    const low = pixels.filter(isLow);
    const high = pixels.filter((pixel) => !isLow(pixel));
    boxes.splice(boxes.indexOf(widest), 1, box(low), box(high));
  }
  return boxes;
}

function chunk(name: string, data: Buffer): Buffer {
  const named = Buffer.concat([Buffer.from(name), data]);
  const [size, check] = [Buffer.alloc(4), Buffer.alloc(4)];
  size.writeUInt32BE(data.length);
  // The length counts the data alone, the checksum covers the name too.
  check.writeUInt32BE(crc32(named));
  return Buffer.concat([size, named, check]);
}
