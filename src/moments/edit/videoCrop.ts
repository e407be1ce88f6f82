/*
 * Takes a video through probing, planning, cutting and checking, in that order, since the plan
 * needs the probed size and the check needs the written file. Each step turns its failure into a
 * `VideoCropError`, and unexpected ones are also reported. A cut file that fails its check is
 * removed, so the caller gets either a checked file or an error.
 */
import { report, reported } from '@/backend/client/report';
import { files } from '@/platform/files/files';
import { uuid } from '@/platform/kept/random';
import { findVideoCrop } from '@/platform/pictures/videoCrop';
import type { VideoCrop, VideoCropPlan } from '@/platform/pictures/videoCrop.types';
import { from0To1 } from '@/within';
import { checkCropOutput, cropCodeFor, type CropOptions, planCrop, VideoCropError } from './videoCropPlan';

export type CroppedVideo = { uri: string; width: number; height: number; durationMs: number };

export const isVideoCropAvailable = (): boolean => findVideoCrop() !== null;

/** Cuts a video into a new file in the cache, which is the caller's then. Fails only with a `VideoCropError`. */
export async function cropVideo(uri: string, options: CropOptions): Promise<CroppedVideo> {
  const { onProgress } = options;
  const module = findVideoCrop();
  if (!module) throw new VideoCropError('unavailable', 'Cropping is not in this version of the app.');
  const probe = await module.probe(uri).catch((error: unknown) => {
    report(error, 'videoCrop.probe');
    throw new VideoCropError('failed', "We couldn't open that video.");
  });
  // A plan that is refused throws here, before anything is written, so there is no file to drop.
  const cut = await run(module, uri, planCrop(options, probe, uuid()), onProgress);
  try {
    const durationMs = checkCropOutput(await files.readBytes(cut.uri));
    onProgress?.(1);
    return { ...cut, durationMs };
  } catch (error) {
    // A removal that fails is only reported, so the error that led here still decides what the
    // caller is told.
    await files.remove(cut.uri).catch(reported('videoCrop.drop'));
    if (!(error instanceof VideoCropError)) {
      report(error, 'videoCrop.read');
      throw new VideoCropError('unreadable', "We couldn't check the cropped video.");
    }
    if (error.code === 'location') report(new Error('crop output carried a location'), 'videoCrop.location');
    throw error;
  }
}

async function run(
  module: VideoCrop,
  uri: string,
  plan: VideoCropPlan,
  onProgress: ((fraction: number) => void) | undefined,
) {
  // Listens before the cut starts, so early progress isn't missed. The job's id keeps out events
  // of another cut.
  const subscription =
    onProgress &&
    module.addListener('onProgress', ({ jobId, fraction }) => {
      if (jobId === plan.jobId) onProgress(from0To1(fraction));
    });
  try {
    return await module.crop(uri, plan);
  } catch (error) {
    // `Object` lets even a thrown null or undefined be asked for its code; it then counts as
    // 'failed'.
    const code = cropCodeFor(Object(error).code);
    if (code === 'failed') report(error, 'videoCrop.crop');
    throw new VideoCropError(code, code === 'cancelled' ? 'The crop was stopped.' : "We couldn't crop that video.");
  } finally {
    subscription?.remove();
  }
}

/** Stops what is being cut, if anything is. Never fails. */
export async function cancelVideoCrop(): Promise<void> {
  await findVideoCrop()?.cancel().catch(reported('videoCrop.cancel'));
}
