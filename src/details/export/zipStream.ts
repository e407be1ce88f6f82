import { strToU8, Zip, ZipDeflate, ZipPassThrough } from 'fflate';

const asError = (thrown: unknown): Error => (thrown instanceof Error ? thrown : new Error(String(thrown)));

/** Writes one archive piece by piece. Once something has failed, every further step fails with it. */
export class ZipStream {
  /** Bytes so far. */
  written = 0;
  /** The archive's last byte has gone to the sink. */
  readonly done: Promise<void>;
  private failed: Error | null = null;
  private readonly zip: Zip;

  constructor(sink: (chunk: Uint8Array) => void) {
    const { promise, resolve, reject } = settled();
    this.done = promise;
    this.done.catch(() => {}); // it can fail before anybody waits for it
    this.zip = new Zip((error, chunk, isLast) => {
      try {
        if (error) throw error;
        sink(chunk);
        this.written += chunk.length;
        if (isLast) resolve();
      } catch (thrown) {
        this.failed = asError(thrown);
        reject(this.failed);
      }
    });
  }

  addText(name: string, text: string): void {
    this.add(new ZipDeflate(name, { level: 6 }), strToU8(text));
  }

  /** Photos, videos and recordings don't get smaller, so a file goes in as it is. */
  addFile(name: string, bytes: Uint8Array): void {
    this.add(new ZipPassThrough(name), bytes);
  }

  end(): Promise<void> {
    this.check();
    this.zip.end();
    return this.done;
  }

  check(): void {
    if (this.failed) throw this.failed;
  }

  private add(entry: ZipDeflate | ZipPassThrough, bytes: Uint8Array) {
    this.check();
    this.zip.add(entry);
    entry.push(bytes, true);
  }
}

/** `Promise.withResolvers`, which phones don't have yet. */
function settled() {
  let resolve = () => {};
  let reject: (error: Error) => void = () => {};
  const promise = new Promise<void>((yes, no) => {
    resolve = yes;
    reject = no;
  });
  return { promise, resolve: () => resolve(), reject: (error: Error) => reject(error) };
}
