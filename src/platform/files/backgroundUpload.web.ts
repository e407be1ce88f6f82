/*
 * Finds the native upload module or, without one, offers uploads run by the page under the same
 * interface. Jobs stand in a map by id, where `status` reads them while `run` sends the file and
 * writes the outcome. Progress and endings reach listeners through an EventTarget.
 */
import type { BackgroundUpload, FindBackgroundUpload, UploadJob, UploadJobStatus } from './backgroundUpload.types';
import { blobAt } from '../browser/fileStore';
import { request } from '../browser/request';
import { findNativeModule } from '../device/nativeModule';

type Job = { status: UploadJobStatus; stop: AbortController };

/**
 * Ordinary uploads that outlive the app's screens but not the page. After a reload their jobs are unknown, and whoever
 * asks about one hands it over again.
 */
function createPageUploads(): BackgroundUpload {
  const jobs = new Map<string, Job>();
  const events = new EventTarget();
  const send = (type: string, detail: object) => events.dispatchEvent(new CustomEvent(type, { detail }));

  async function run({ id, url, fileUri, contentType, apikey }: UploadJob, job: Job): Promise<void> {
    const file = await blobAt(fileUri).catch(() => null);
    if (!file) {
      job.status = { state: 'failed', httpStatus: -1 };
    } else {
      try {
        const answer = await request('PUT', url, {
          headers: { 'Content-Type': contentType, apikey },
          body: file,
          signal: job.stop.signal,
          onProgress: (fraction) => send('onProgress', { id, fraction }),
        });
        const done = answer.status >= 200 && answer.status < 300;
        job.status = { state: done ? 'succeeded' : 'failed', httpStatus: answer.status, body: answer.responseText };
      } catch {
        // The request itself failed: 0 tells this apart from a server's refusal and from the -1 of
        // a missing file.
        job.status = { state: 'failed', httpStatus: 0 };
      }
    }
    // Set before the event goes out, so a listener that asks for the status finds the time in it.
    job.status.finishedAt = Date.now();
    send('onDone', { id });
  }

  function cancel(id: string): void {
    jobs.get(id)?.stop.abort();
    jobs.delete(id);
  }

  return {
    status: async (id) => jobs.get(id)?.status ?? { state: 'unknown' },
    async enqueue(uploadJob) {
      cancel(uploadJob.id);
      const job: Job = { status: { state: 'running' }, stop: new AbortController() };
      jobs.set(uploadJob.id, job);
      // Not awaited: the caller goes on as soon as the job is listed, with the status "running".
      void run(uploadJob, job);
    },
    cancel: async (id) => cancel(id),
    cancelAll: async () => [...jobs.keys()].forEach(cancel),
    addListener(event: string, listener: (data: never) => void) {
      const heard = (sent: Event) => listener((sent as CustomEvent).detail as never);
      events.addEventListener(event, heard);
      return { remove: () => events.removeEventListener(event, heard) };
    },
  };
}

/**
 * One instance for the page, since its map is the only record of the jobs: a second would answer
 * "unknown" for them.
 */
let pageUploads: BackgroundUpload | null = null;

export const findBackgroundUpload: FindBackgroundUpload = () =>
  findNativeModule<BackgroundUpload>('BackgroundUpload') ?? (pageUploads ??= createPageUploads());
