import { humanError, isRefusal } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { momentPath } from '@/backend/models/mediaPath';
import { MomentRefused } from '@/backend/models/momentLimits';
import type { MomentOutboxItem } from './momentOutboxItem';
import { uploadTrusted, WORDS } from './outboxRules';

export type Uploading = {
  /** Changes the item for this attempt and those after it. Settles once that has been stored, or could not be. */
  change(fields: Partial<MomentOutboxItem>): Promise<unknown>;
  /** Told fractions from 0 to 1. */
  progress(fraction: number): void;
};

/** What sending a moment needs of the phone and the backend. */
export type MomentCalls = {
  exists(uri: string): Promise<boolean>;
  /** Copies a file to where it is kept until it is sent. Answers the copy, or the file itself when that failed. */
  keep(uri: string, item: MomentOutboxItem): Promise<string>;
  /** Deletes a file that the app has made or taken into its care. */
  drop(uri: string): Promise<void>;
  /** Makes a smaller video. */
  compress(uri: string, onProgress: (fraction: number) => void): Promise<string>;
  /** Uploads the item's file to its path. Throws `MomentRefused` when it may not be sent. */
  upload(item: MomentOutboxItem, path: string, handlers: Uploading): Promise<void>;
  /** Posted again, a moment is still one. */
  post(item: MomentOutboxItem, path: string | null): Promise<void>;
  /** Whether the moment has been posted already. */
  isUp(localId: string): Promise<boolean>;
  removeUpload(path: string): Promise<void>;
};

/** The item in its queue, as an attempt works on it. */
export type Held = Uploading & {
  get(): MomentOutboxItem | undefined;
  /** Lets every item that names the one file name the other. Answers whether that has been stored. */
  replaceFile(from: string, to: string): Promise<boolean>;
  release(uri: string): Promise<void>;
  /** False once the item's owner has left. */
  isCurrent(): boolean;
};

/** No further attempt is worth it, unless the user asks for one. The message is the sentence for them. */
export class SendEnded extends Error {
  override name = 'SendEnded';
  constructor(
    readonly state: 'failed' | 'refused',
    why: string,
  ) {
    super(why);
  }
}

/** One attempt. Throws `SendEnded`, or whatever went wrong when it is worth trying again. */
export async function sendMoment(calls: MomentCalls, held: Held): Promise<void> {
  const written: string[] = [];

  /** Waits for a step, after which the owner may have left. */
  async function step<T>(work: Promise<T>): Promise<T> {
    const answer = await work;
    if (!held.isCurrent()) throw new Error('The owner has left.');
    return answer;
  }
  function current(): MomentOutboxItem {
    const item = held.get();
    if (!item) throw new Error('The moment has left the queue.');
    return item;
  }
  const write = (work: Promise<string>) =>
    step(
      work.then((uri) => {
        written.push(uri);
        return uri;
      }),
    );

  async function fileOf({ uri }: MomentOutboxItem): Promise<string> {
    if (!uri || !(await step(calls.exists(uri).catch(() => false)))) throw new SendEnded('refused', WORDS.lost);
    return uri;
  }

  async function compress(uri: string): Promise<string> {
    try {
      return await write(calls.compress(uri, held.progress));
    } catch (error) {
      if (!held.isCurrent()) throw error;
      report(error, 'moments.outbox.video');
      if (current().tries === 0) throw error; // the phone may have been short of something
      throw new SendEnded('failed', WORDS.notReady);
    }
  }

  /** Takes the file into the app's care, a video made smaller: once for all rooms that it goes to. */
  async function keep() {
    const uri = await fileOf(current());
    const ready = current().prepared ? uri : await compress(uri);
    const kept = await write(calls.keep(ready, current()));
    if (kept !== ready && ready !== uri) await step(calls.drop(ready));
    if (kept === uri) return;
    held.progress(0); // from here on that of the upload
    if (await step(held.replaceFile(uri, kept))) await step(held.release(uri));
  }

  async function upload(path: string) {
    try {
      await step(calls.upload(current(), path, held));
    } catch (error) {
      if (error instanceof MomentRefused) throw new SendEnded('refused', error.message);
      throw error;
    }
  }

  async function post(path: string | null) {
    try {
      await calls.post(current(), path);
    } catch (error) {
      if (!held.isCurrent() || !isRefusal(error)) throw error;
      void held.change({ uploadedAt: undefined });
      if (String(Object(error).message).includes('moment_file_missing')) throw error;
      if (path) await calls.removeUpload(path);
      throw new SendEnded('failed', humanError(error, WORDS.failed));
    }
  }

  const item = current();
  try {
    if (item.kind === 'text') return await post(null);
    const path = item.path ?? momentPath(item.roomId, item.owner, item.localId, item.kind);
    void held.change({ path });
    if (!uploadTrusted(item, Date.now())) {
      await keep();
      await upload(path);
    }
    await post(path);
  } catch (error) {
    // A second window may have sent it, and dropped its file.
    if (!(error instanceof SendEnded && (await calls.isUp(item.localId).catch(() => false)))) throw error;
  } finally {
    if (!held.isCurrent()) await Promise.all(written.map(calls.drop)); // what was written after the phone was emptied
  }
}
