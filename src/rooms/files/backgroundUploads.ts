import { reported } from '@/backend/client/report';
import { SUPABASE_ANON_KEY, supabase } from '@/backend/client/supabase';
import { isAlreadyUploaded } from '@/backend/models/mediaPath';
import type { UploadPart } from '@/backend/models/uploadPart';
import { alreadyThere, decide, POLL_MS, rearm, signed, type UploadStep } from '@/backend/models/uploadSteps';
import { findBackgroundUpload } from '@/platform/files/backgroundUpload';
import type { UploadEvents } from '@/platform/files/backgroundUpload.types';
import { from0To1 } from '@/within';

/*
 * Uploads that the phone goes on with when the app's screens are gone. Nothing is remembered here: callers store the
 * parts, and whoever has them can follow the upload further.
 */

/** An upload that failed for good. `part` tells why. */
export class TransferFailed extends Error {
  override name = 'TransferFailed';
  constructor(readonly part: UploadPart) {
    super(`upload ${part.why ?? 'failed'}`);
  }
}

export const isBackgroundUploadAvailable = (): boolean => findBackgroundUpload() !== null;

/** Jobs that the app has cancelled for good. Whoever still follows one would take it for lost, and start it again. */
const cancelled = new Set<string>();

/** Takes a part one step further, without waiting for its upload. */
export async function advance(
  part: UploadPart,
  now = Date.now(),
): Promise<{ part: UploadPart; next: Exclude<UploadStep, 'sign'> }> {
  const uploads = findBackgroundUpload();
  if (!uploads) throw new Error('Background uploads are not in this build.');
  if (part.phase === 'uploaded') return { part, next: 'done' };
  const [judged, next] = decide(part, await uploads.status(part.jobId), now);
  if (next !== 'sign') return { part: judged, next };

  const { bucket, path, jobId: id, fileUri, contentType } = judged;
  const { data, error } = await supabase.storage.from(bucket).createSignedUploadUrl(path);
  if (error && isAlreadyUploaded(error)) return { part: alreadyThere(judged, now), next: 'done' };
  if (error) throw error;
  if (cancelled.has(id)) throw new Error('The upload was stopped.');
  await uploads.enqueue({ id, url: data.signedUrl, fileUri, contentType, apikey: SUPABASE_ANON_KEY });
  return { part: signed(judged), next: 'wait' };
}

type Handlers<Patch> = {
  /** The fraction uploaded, 0 to 1. */
  onProgress?: (fraction: number) => void;
  /** Told whenever something changes, for the caller to store. */
  onPatch?: (patch: Patch) => void;
};

/** Uploads a part to its end. Throws `TransferFailed` when it fails for good; after any other failure it can go on. */
export async function transfer(
  part: UploadPart,
  { onProgress, onPatch }: Handlers<UploadPart> = {},
): Promise<UploadPart> {
  const { jobId } = part;
  let held = part;
  const hold = (next: UploadPart) => {
    if (next === held) return;
    held = next;
    onPatch?.(next);
  };
  hold(rearm(part));

  let wake = () => {};
  const releases = [
    follow('onDone', ({ id }) => {
      if (id === jobId) wake();
    }),
    follow('onProgress', ({ id, fraction }) => {
      if (id === jobId) onProgress?.(from0To1(fraction));
    }),
  ];
  try {
    for (;;) {
      const ended = new Promise<void>((resolve) => (wake = resolve)); // perhaps before its status is told
      const step = await advance(held);
      hold(step.part);
      if (step.next === 'done') return held;
      if (step.next === 'fail') throw new TransferFailed(held);
      const timer = setTimeout(wake, POLL_MS);
      await ended;
      clearTimeout(timer);
    }
  } finally {
    releases.forEach((release) => release());
  }
}

/** Uploads one part after the other, until one fails. Only the last one, the file itself, tells progress. */
export async function transferAll(
  parts: readonly UploadPart[],
  { onProgress, onPatch }: Handlers<UploadPart[]> = {},
): Promise<UploadPart[]> {
  let held = [...parts];
  for (const [at, part] of parts.entries()) {
    await transfer(part, {
      onProgress: at === parts.length - 1 ? onProgress : undefined,
      onPatch(next) {
        held = held.map((other, index) => (index === at ? next : other));
        onPatch?.(held);
      },
    });
  }
  return held;
}

/** Calls back whenever an upload that runs without the app ends, however it ends. */
export const onUploadFinished = (callback: () => void): (() => void) => follow('onDone', () => callback());

/** Follows the phone's upload service. One that is missing or can't tell is still asked for each status. */
function follow<Name extends keyof UploadEvents>(
  event: Name,
  listener: (event: UploadEvents[Name]) => void,
): () => void {
  try {
    const subscription = findBackgroundUpload()?.addListener(event, listener);
    return () => subscription?.remove();
  } catch {
    return () => {};
  }
}

/** Ends the uploads of parts that will never be sent. */
export async function cancelParts(parts: readonly UploadPart[]): Promise<void> {
  const uploads = findBackgroundUpload();
  if (!uploads) return;
  for (const { jobId } of parts) {
    cancelled.add(jobId);
    await uploads.cancel(jobId).catch(reported('upload.cancel'));
  }
}
