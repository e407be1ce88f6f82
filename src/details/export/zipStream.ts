import { strToU8, Zip, ZipDeflate, ZipPassThrough } from 'fflate';

/** How much a phone works on before the screen may move: of a text, which is made smaller, and of a file, which isn't. */
const TEXT_PIECE = 16_384;
const FILE_PIECE = 262_144;

const pause = () => new Promise((resolve) => setTimeout(resolve));

/** Writes one archive piece by piece. Once something has failed, every further step fails with it. */
export class ZipStream {
  /** Bytes so far. */
  written = 0;
  /** The archive's last byte has gone to the sink. */
  private readonly done: Promise<void>;
  private failed: Error | null = null;
  private zip!: Zip;

  constructor(sink: (chunk: Uint8Array) => void) {
    this.done = new Promise((resolve, reject) => {
      this.zip = new Zip((error, chunk, isLast) => {
        try {
          if (error) throw error;
          sink(chunk);
          this.written += chunk.length;
          if (isLast) resolve();
        } catch (thrown) {
          this.failed = thrown instanceof Error ? thrown : new Error(String(thrown));
          reject(this.failed);
        }
      });
    });
    this.done.catch(() => {}); // it can fail before anybody waits for it
  }

  /** Each line is made only when it is its turn: those of a long chat take a phone seconds. */
  async addText(name: string, lines: Iterable<string>): Promise<void> {
    const entry = new ZipDeflate(name, { level: 6 });
    this.zip.add(entry);
    let text = '';
    for (const line of lines) {
      text += `${line}\n`;
      if (text.length < TEXT_PIECE) continue;
      await this.push(entry, strToU8(text), false);
      text = '';
    }
    await this.push(entry, strToU8(text), true);
  }

  /** Photos, videos and recordings don't get smaller, so a file goes in as it is. It is read piece by piece. */
  async addFile(
    name: string,
    size: number,
    read: (from: number, length: number) => Promise<Uint8Array>,
  ): Promise<void> {
    const entry = new ZipPassThrough(name);
    this.zip.add(entry);
    for (let from = 0; from < size; from += FILE_PIECE) {
      await this.push(entry, await read(from, FILE_PIECE), false);
    }
    await this.push(entry, new Uint8Array(), true);
  }

  end(): Promise<void> {
    this.zip.end();
    return this.done;
  }

  private async push(entry: ZipPassThrough | ZipDeflate, bytes: Uint8Array, isLast: boolean) {
    entry.push(bytes, isLast);
    if (this.failed) throw this.failed;
    await pause();
  }
}
