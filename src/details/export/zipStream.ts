import { strToU8, Zip, ZipDeflate, ZipPassThrough } from 'fflate';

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

  addText(name: string, text: string): void {
    this.add(new ZipDeflate(name, { level: 6 }), strToU8(text));
  }

  /** Photos, videos and recordings don't get smaller, so a file goes in as it is. */
  addFile(name: string, bytes: Uint8Array): void {
    this.add(new ZipPassThrough(name), bytes);
  }

  end(): Promise<void> {
    this.zip.end();
    return this.done;
  }

  private add(entry: ZipDeflate | ZipPassThrough, bytes: Uint8Array) {
    this.zip.add(entry);
    entry.push(bytes, true);
    if (this.failed) throw this.failed;
  }
}
