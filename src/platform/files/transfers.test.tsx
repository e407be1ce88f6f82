/*
 * Runs downloads, uploads and background uploads against a server that echoes each request, so
 * that what was sent can be read from the answer. A file of five bytes is written anew before each
 * test and serves as the source of uploads and the target of downloads. Background jobs are
 * started under an id and report their end through onDone, after which the tests ask for their
 * status.
 */
import { beforeEach, expect, it } from 'vitest';
import { findBackgroundUpload } from './backgroundUpload';
import type { BackgroundUpload, UploadJob } from './backgroundUpload.types';
import { files } from './files';
import { download, upload } from './transfers';

/** The test server answers with that status and with what it was sent. */
const echo = (status: number) => `${location.origin}/echo/${status}`;
const file = `${files.cache}transfer.txt`;
beforeEach(() => files.write(file, 'bytes'));

it('leaves a file behind only for a good answer', async () => {
  // The file written before each test would otherwise hide whether a refused download leaves one.
  await files.remove(file);
  expect(await download(echo(404), file)).toBe(404);
  expect(await files.size(file)).toBeNull();
  expect(await download(echo(200), file, { headers: { apikey: 'public' } })).toBe(200);
  expect(JSON.parse(await files.readText(file))).toMatchObject({ method: 'GET', headers: { apikey: 'public' } });
});

it('sends a file’s bytes, tells how much has gone, and hands back the answer, good or bad', async () => {
  const fractions: number[] = [];
  const onProgress = (fraction: number) => fractions.push(fraction);
  const answer = await upload(echo(409), file, { method: 'POST', headers: { apikey: 'public' }, onProgress });
  // A refusal counts as an answer and must not reject, so that the caller can read its body.
  expect(answer.status).toBe(409);
  expect(JSON.parse(answer.body)).toMatchObject({ method: 'POST', headers: { apikey: 'public' }, body: 'bytes' });
  expect(fractions.at(-1)).toBe(1);
});

/** Runs a job to its end and gives its last status. */
async function ran(uploads: BackgroundUpload, job: Pick<UploadJob, 'id' | 'url'> & Partial<UploadJob>) {
  // Listens before the job is started, so that a quick end isn't missed. Ends of other jobs are
  // passed over by their id.
  const done = new Promise<void>((resolve) => {
    const heard = uploads.addListener('onDone', ({ id }) => {
      if (id !== job.id) return;
      heard.remove();
      resolve();
    });
  });
  // The job is spread last, so it can replace these defaults, as chat-2 does with its fileUri.
  await uploads.enqueue({ fileUri: file, contentType: 'image/jpeg', apikey: 'public', ...job });
  await done;
  return uploads.status(job.id);
}

it('runs background uploads under their ids while the page lives', async () => {
  const uploads = findBackgroundUpload();
  if (!uploads) throw new Error('no uploads');
  expect(await uploads.status('chat-1')).toEqual({ state: 'unknown' });

  const sent = await ran(uploads, { id: 'chat-1', url: echo(200) });
  expect(sent).toMatchObject({ state: 'succeeded', finishedAt: expect.any(Number) });
  const headers = { 'content-type': 'image/jpeg', apikey: 'public' };
  expect(JSON.parse(sent.body ?? '')).toMatchObject({ method: 'PUT', headers, body: 'bytes' });

  // The same id again after a success: the status must now be that of the new run.
  const refused = await ran(uploads, { id: 'chat-1', url: echo(403) });
  expect(refused).toMatchObject({ state: 'failed', httpStatus: 403 });
  // With the file gone there is no answer from a server, and -1 takes the place of its status.
  const missing = await ran(uploads, { id: 'chat-2', url: echo(200), fileUri: `${files.cache}gone` });
  expect(missing).toMatchObject({ state: 'failed', httpStatus: -1 });

  // The job chat-2 has already failed, so this shows that finished jobs are forgotten too.
  await uploads.cancelAll();
  expect(await uploads.status('chat-2')).toEqual({ state: 'unknown' });
});
