/*
 * Follows files from the phone's upload service to the finished message, with a local backend and
 * a fake service. The fake keeps its jobs in `jobs`, and a test moves them on by changing a status
 * and sending `onDone`, which wakes the `transfer` that waits for it. Backend, people and room are
 * shared by all tests, while jobs and answers start anew for each. Items therefore get fresh ids,
 * and results are looked up by id.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import { newPart, type UploadPart } from '@/backend/models/uploadPart';
import { fakeBackgroundUpload } from '@/platform/files/backgroundUpload.fake';
import type { UploadJob, UploadJobStatus } from '@/platform/files/backgroundUpload.types';
import { arrive, type Person } from '@/testing/people';
import { type Backend, startBackend } from '../../../local/backend';
import { room, type TestRoom } from '../../../supabase/tests/kit';

/**
 * Loaded by a call and not by imports at the top, so this file asks for them only after the fake
 * service is installed.
 */
const modules = async () => ({
  ...(await import('./backgroundUploads')),
  ...(await import('./handOff')),
  ...(await import('@/backend/data/messages')),
  ...(await import('@/backend/media/signedAddresses')),
});

let backend: Backend;
let ada: Person<typeof modules>;
let noor: Person<typeof modules>;
let home: TestRoom;

const phone = fakeBackgroundUpload();
const takeAway = phone.install();
let jobs: Map<string, { job: UploadJob; status: UploadJobStatus }>;
const enqueued = () => phone.calls.filter(({ method }) => method === 'enqueue').length;

/** Uploads a job's file, here its own address, as the phone does when it gets to it. */
async function upload(id: string) {
  const held = jobs.get(id);
  if (!held) throw new Error(`no job ${id}`);
  const { url, contentType, apikey, fileUri } = held.job;
  const answer = await fetch(url, { method: 'PUT', headers: { 'content-type': contentType, apikey }, body: fileUri });
  // The status has to be set before `onDone` is sent: the event carries only an id, and `transfer`
  // asks for the status once it wakes.
  held.status = { state: answer.ok ? 'succeeded' : 'failed', httpStatus: answer.status, body: await answer.text() };
  phone.send('onDone', { id });
}

beforeAll(async () => {
  backend = await startBackend();
  ada = await arrive(backend, 'Ada', modules);
  noor = await arrive(backend, 'Noor', modules);
  home = await room(backend.db, 'friends', [ada, noor]);
});
afterAll(async () => {
  takeAway();
  // If the setup failed half-way, a person may be missing here.
  for (const person of [ada, noor]) await person?.leave();
  await backend.close();
});
beforeEach(() => {
  // The answers below read the variable when they are called, so they see the new map.
  jobs = new Map();
  phone.calls.length = 0;
  // A job that was never enqueued, or was cancelled, is unknown to the phone.
  phone.answers.status = async (id) => jobs.get(id)?.status ?? { state: 'unknown' };
  phone.answers.enqueue = async (job) => void jobs.set(job.id, { job, status: { state: 'running' } });
  phone.answers.cancel = async (id) => void jobs.delete(id);
});

const memberId = () => home.member[ada.id] ?? '';
const pathOf = (name: string) => `${home.id}/${ada.id}/${name}`;

/**
 * A video that is ready to be handed over, unless `changes` say otherwise. Its id is also part of
 * its path, so two clips never meet in storage.
 */
function clip(changes: Partial<ChatOutboxItem> = {}): ChatOutboxItem {
  const localId = crypto.randomUUID();
  const files = { uri: `file:///outbox/${localId}.mp4`, thumbUri: `file:///outbox/${localId}-thumb.jpg` };
  const item = {
    localId,
    kind: 'video',
    body: '',
    at: '',
    state: 'sending',
    prepared: true,
    durationMs: 4_000,
  } as const;
  return { ...item, ...files, path: pathOf(`${localId}.mp4`), ...changes };
}

it('sends a video after its thumbnail, and finishes it when its screen has gone half-way', async () => {
  let stored = clip();
  const { localId, path = '' } = stored;
  const fractions: number[] = [];
  // Not awaited, for it settles only after both uploads, which the test itself carries out further
  // down.
  const sent = ada.sendHandedOff(home.id, memberId(), stored, {
    onProgress: (fraction) => fractions.push(fraction),
    onParts: (parts) => (stored = { ...stored, parts }),
  });
  await vi.waitFor(() => expect(jobs.has(`thumb-${localId}`)).toBe(true));
  expect(stored.parts).toHaveLength(2);
  phone.send('onProgress', { id: `thumb-${localId}`, fraction: 0.5 });
  // A second follower finds the thumbnail still running and stops there, without starting the
  // video.
  expect(await ada.finishHandedOff(home.id, memberId(), stored)).toMatchObject({ result: 'waiting' });
  expect([...jobs.keys()]).toEqual([`thumb-${localId}`]); // the video waits for it

  await upload(`thumb-${localId}`);
  await vi.waitFor(() => expect(jobs.has(`chat-${localId}`)).toBe(true));
  phone.send('onProgress', { id: 'chat-another', fraction: 0.3 });
  phone.send('onProgress', { id: `chat-${localId}`, fraction: 1.2 });
  // One value only: the thumbnail's progress and the other job's are left out, and 1.2 is cut to
  // 1.
  expect(fractions).toEqual([1]);
  const left = stored; // all that a new start of the app knows
  // This wakes the waiting `sendHandedOff` too, so both ways go on to write the message. They use
  // the same id, and the list below must hold it once.
  await upload(`chat-${localId}`);
  expect(await ada.finishHandedOff(home.id, memberId(), left)).toMatchObject({
    result: 'sent',
    message: { id: localId },
  });
  expect(await sent).toMatchObject({ id: localId, kind: 'video', durationMs: 4_000, thumbPath: `${path}.thumb.jpg` });

  expect((await noor.listMessages(home.id)).filter(({ id }) => id === localId)).toHaveLength(1);
  for (const [file, content] of [
    [path, stored.uri],
    [`${path}.thumb.jpg`, stored.thumbUri],
  ] as const) {
    const signed = await noor.signMedia('media', file);
    // The uploaded body was the file's own address, so equal text shows that video and thumbnail
    // were not mixed up.
    expect(typeof signed === 'object' && (await (await fetch(signed.url)).text())).toBe(content);
  }
});

it('reads the whole message when it was stored before, for it may have been deleted since', async () => {
  const item = clip();
  await ada.insertChatRow(home.id, memberId(), { ...item, path: item.path ?? '' });
  await ada.deleteMessageForEveryone(item.localId);
  const again = await ada.insertChatRow(home.id, memberId(), { ...item, path: item.path ?? '' });
  // The values sent again hold no `deletedAt`, so it can only come from the stored row.
  expect(again).toMatchObject({ id: item.localId, senderUserId: ada.id, deletedAt: expect.any(String) });
});

const passing: UploadJobStatus = { state: 'failed', httpStatus: 503, body: '' };
const lost = { state: 'cancelled' };
/**
 * The upload address has grown too old. A new one helps, so this 400 isn't a refusal for good.
 */
const expired = { state: 'failed', httpStatus: 400, body: '{"statusCode":"400","message":"jwt expired"}' };
// The number is how often the file is enqueued. Lost, expired and passing failures each lead to a
// new attempt, so three of them make four in all; a fourth failure ends the upload for good. A 409
// means that the file is stored, and a missing file or a 413 isn't tried again.
it.each<[string, UploadJobStatus[], number, string]>([
  ['waits its turn', [{ state: 'enqueued' }, { state: 'blocked' }, { state: 'running' }], 1, 'uploaded'],
  ['is there already', [{ state: 'failed', httpStatus: 409 }], 1, 'uploaded'],
  ['was lost, late and unlucky', [lost, expired, passing], 4, 'uploaded'],
  ['has no luck at all', [passing, passing, passing, passing], 4, 'upload retry'],
  ['gets lost each time', [lost, lost, lost, lost], 4, 'upload cancelled'],
  ['has lost its file', [{ state: 'failed', httpStatus: -1 }], 1, 'upload missing'],
  ['is refused', [{ state: 'failed', httpStatus: 413, body: 'too large' }], 1, 'upload refused 413'],
])('hands over a file that %s', async (_, answers, times, end) => {
  // The first answer comes before anything is enqueued. The last is reached only by a file that
  // neither failed for good nor was there already.
  const coming = [{ state: 'unknown' }, ...answers, { state: 'succeeded' }];
  phone.answers.status = async (id) => {
    // Without this event, each wait would last until the next poll. It may come while `advance` is
    // still busy; `transfer` listens from before that step, so it isn't missed.
    setTimeout(() => phone.send('onDone', { id })); // something has happened, so the next answer is fetched
    return coming.shift() ?? { state: 'unknown' };
  };
  const id = crypto.randomUUID();
  const place = {
    bucket: 'media',
    path: pathOf(`${id}.jpg`),
    fileUri: 'file:///1.jpg',
    contentType: 'image/jpeg',
  } as const;
  const patches: UploadPart[] = [];
  const done = ada.transfer(newPart({ jobId: id, ...place }), { onPatch: (part) => patches.push(part) });
  // Gives the phase on success and the error's text on failure, so one column covers both.
  expect(await done.then(({ phase }) => phase, String)).toMatch(end);
  expect(enqueued()).toBe(times);
  // The failed part is told before the error is thrown, so the caller has it stored by then.
  expect(patches.at(-1)?.phase).toBe(end === 'uploaded' ? end : 'failed');
});

it('takes a file that failed for good up again, and finds what is stored already', async () => {
  const item = clip({ kind: 'file', name: 'plan.pdf' });
  const path = item.path ?? '';
  await ada.supabase.storage.from('media').upload(path, 'x');
  // As a stored item looks after its last attempt: failed, with its four signings used up.
  const failed = { ...ada.partsOf({ ...item, path })[0], phase: 'failed', why: 'retry', signings: 4 } as UploadPart;
  const entry = { ...item, parts: [failed] };
  // The phone goes on telling of the old failure, so only the backend can show that the file is
  // there.
  phone.answers.status = async () => passing;
  // Finishing by itself never revives a failed part; sending again does, through `rearm`.
  expect(await ada.finishHandedOff(home.id, memberId(), entry)).toMatchObject({ result: 'stuck' });
  const sent = await ada.sendHandedOff(home.id, memberId(), entry, { onParts: () => {} });
  expect(sent.file).toMatchObject({ name: 'plan.pdf' });
  // The request for an upload address finds the path taken, so nothing is uploaded a second time.
  expect(enqueued()).toBe(0);
});

it('never starts an upload again that was cancelled', async () => {
  const part = newPart({
    jobId: 'chat-dropped',
    bucket: 'media',
    path: pathOf('dropped.jpg'),
    fileUri: 'file:///1.jpg',
    contentType: 'image/jpeg',
  });
  const end = ada.transfer(part).catch(String);
  await vi.waitFor(() => expect(jobs.has(part.jobId)).toBe(true));
  // The fake forgets the job, so its status becomes unknown, just like that of a lost one, which
  // would be started again. The remembered id is what stops it.
  await ada.cancelParts([part]);
  phone.send('onDone', { id: part.jobId });
  expect(await end).toContain('stopped');
  expect(enqueued()).toBe(1);
});

it('asks for itself when the phone doesn’t tell of an end', async () => {
  vi.useFakeTimers();
  // Signed once already, with its job running, so the part only has to wait.
  const part = {
    ...newPart({ jobId: 'a', bucket: 'media', path: 'a', fileUri: 'file:///a', contentType: '' }),
    signings: 1,
  };
  jobs.set('a', { job: {} as UploadJob, status: { state: 'running' } });
  const done = ada.transfer(part);
  await vi.advanceTimersByTimeAsync(3_999);
  // The job succeeds after 3,999 ms and no event is sent. The poll at 4,000 ms is what finds it;
  // an earlier one would still see it running.
  jobs.set('a', { job: {} as UploadJob, status: { state: 'succeeded', finishedAt: 5 } });
  await vi.advanceTimersByTimeAsync(1);
  vi.useRealTimers();
  expect(await done).toMatchObject({ phase: 'uploaded', uploadedAt: 5 });
});

// Each row changes a video that can be sent. Only a video needs to be prepared and to have a
// thumbnail that can be handed over, so the voice message does without both.
it.each<[boolean, Partial<ChatOutboxItem>]>([
  [true, {}],
  [true, { kind: 'voice', prepared: undefined, thumbUri: undefined }],
  [false, { kind: 'text' }],
  [false, { prepared: undefined }],
  [false, { thumbUri: 'content://media/1' }],
  [false, { uri: 'content://media/1' }],
  [false, { refused: 'Too large.' }],
])('%s: the phone can send an item with %o by itself', (can, changes) => {
  expect(ada.canSendInBackground(clip(changes))).toBe(can);
});
