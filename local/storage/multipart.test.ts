/*
 * Feeds one small form to `readParts` in pieces of different sizes and cut at different places, to
 * show that the result depends on the bytes and not on the chunks.
 */
import { expect, it } from 'vitest';
import { readParts, readText } from './multipart';

/**
 * The file's content holds near misses, a delimiter short of one letter and a bare `--` line,
 * which have to come out as content.
 */
const FORM = [
  '--edge\r\nContent-Disposition: form-data; name="cacheControl"\r\n\r\n3600\r\n',
  '--edge\r\nContent-Disposition: form-data; name=""; filename="blob"\r\nContent-Type: image/png\r\n\r\n',
  '\r\n--edg\r\n--\r\n\r\n--edge--\r\n',
].join('');

async function read(text: string, size: number) {
  const body = Buffer.from(text);
  async function* chunks() {
    for (let at = 0; at < body.length; at += size) yield body.subarray(at, at + size);
  }
  const parts = [];
  for await (const { bytes, ...part } of readParts(chunks(), 'edge')) {
    parts.push({ ...part, text: await readText(bytes, 1000) });
  }
  return parts;
}

it('reads a form alike, wherever the network cut it', async () => {
  for (let size = 1; size <= FORM.length; size++) {
    expect(await read(FORM, size)).toEqual([
      { name: 'cacheControl', isFile: false, type: 'text/plain', text: '3600' },
      { name: '', isFile: true, type: 'image/png', text: '\r\n--edg\r\n--\r\n' },
    ]);
  }
});

it('refuses a form that ends too early, at whatever place', async () => {
  // The last four characters are the closing dashes and a line break, so each of these cuts lacks
  // the dashes.
  for (let length = 0; length < FORM.length - 4; length += 7) {
    await expect(read(FORM.slice(0, length), 50)).rejects.toMatchObject({ answer: { status: 400 } });
  }
});
