import { strToU8, Zip, ZipDeflate, ZipPassThrough } from 'fflate';

const PIECE = 65_536;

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

  /** A long text takes a phone seconds to make smaller. The screen moves on meanwhile. */
  async addText(name: string, text: string): Promise<void> {
    const entry = new ZipDeflate(name, { level: 6 });
    const bytes = strToU8(text);
    this.zip.add(entry);
    for (let from = 0; from === 0 || from < bytes.length; from += PIECE) {
      entry.push(bytes.subarray(from, from + PIECE), from + PIECE >= bytes.length);
      if (this.failed) throw this.failed;
      await new Promise((resolve) => setTimeout(resolve));
    }
  }

  /** Photos, videos and recordings don't get smaller, so a file goes in as it is. */
  addFile(name: string, bytes: Uint8Array): void {
    this.add(new ZipPassThrough(name), bytes);
  }

  end(): Promise<void> {
    this.zip.end();
    return this.done;
  }

  private add(entry: ZipPassThrough, bytes: Uint8Array) {
    this.zip.add(entry);
    entry.push(bytes, true);
    if (this.failed) throw this.failed;
  }
}
