import { badRequest } from './refusals';

export type Part = { name: string; isFile: boolean; type: string; bytes: AsyncIterable<Buffer> };

const MAX_HEAD = 16 * 1024;

/**
 * The parts of a form, one after another, holding no more than one chunk.
 * Read each part's bytes to their end before asking for the next part.
 */
export async function* readParts(chunks: AsyncIterable<Buffer>, boundary: string): AsyncGenerator<Part> {
  const source = chunks[Symbol.asyncIterator]();
  const delimiter = Buffer.from(`\r\n--${boundary}`);
  let held = Buffer.from('\r\n'); // so that the first delimiter looks like the others

  async function fill() {
    const next = await source.next();
    if (next.done) throw badRequest('Unexpected end of form');
    held = Buffer.concat([held, next.value]);
  }
  /** What comes before the mark. The mark itself is left out. */
  async function* until(mark: Buffer): AsyncGenerator<Buffer> {
    for (;;) {
      const at = held.indexOf(mark);
      const sure = at < 0 ? held.length - mark.length + 1 : at; // a mark may have begun at the end of the chunk
      if (sure > 0 || at >= 0) {
        const before = held.subarray(0, Math.max(sure, 0));
        held = held.subarray(at < 0 ? sure : at + mark.length);
        if (before.length > 0) yield before;
        if (at >= 0) return;
      }
      await fill();
    }
  }

  for await (const _preamble of until(delimiter));
  for (;;) {
    while (held.length < 2) await fill();
    if (held.subarray(0, 2).toString() === '--') return;
    const head = await readText(until(Buffer.from('\r\n\r\n')), MAX_HEAD);
    const disposition = /^content-disposition:(.*)$/im.exec(head)?.[1] ?? '';
    yield {
      name: /[;\s]name="([^"]*)"/i.exec(disposition)?.[1] ?? '',
      isFile: /[;\s]filename\*?=/i.test(disposition),
      type: /^content-type:\s*(.*?)\s*$/im.exec(head)?.[1] ?? 'text/plain',
      bytes: until(delimiter),
    };
  }
}

export async function readText(bytes: AsyncIterable<Buffer>, limit: number): Promise<string> {
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of bytes) {
    size += part.length;
    if (size > limit) throw badRequest('Form field too large');
    parts.push(Buffer.from(part));
  }
  return Buffer.concat(parts).toString();
}
