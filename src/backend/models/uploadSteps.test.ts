/*
 * Checks the decisions about one upload part: decide takes the part, the upload job's answer and
 * the time, and gives back the changed part with the next step. The other cases cover the count of
 * signed addresses, which decide leaves alone and which limits how often a part is signed again.
 */
import { expect, it } from 'vitest';
import { newPart, type UploadPart } from './uploadPart';
import { alreadyThere, decide, type JobAnswer, MAX_SIGNINGS, rearm, signed, type UploadStep } from './uploadSteps';

const NOW = 1_000;
const FRESH = newPart({
  jobId: 'chat-1',
  bucket: 'media',
  path: 'room/me/1.jpg',
  fileUri: 'file:///1.jpg',
  contentType: 'image/jpeg',
});
const part = (changes: Partial<UploadPart>): UploadPart => ({ ...FRESH, ...changes });
const spent = { signings: MAX_SIGNINGS };
const refused = (httpStatus: number, body = ''): JobAnswer => ({ state: 'failed', httpStatus, body });

// Each row holds a name, the changes to a fresh part, the job's answer, the expected step and the
// expected changes. The body can outweigh the HTTP status: a 400 that carries 409 inside counts as
// uploaded, and one that says the JWT expired leads to a new signing.
it.each<[string, Partial<UploadPart>, JobAnswer, UploadStep, Partial<UploadPart>]>([
  ['never handed over', {}, { state: 'unknown' }, 'sign', { phase: 'queued' }],
  ['lost too often', spent, { state: 'cancelled' }, 'fail', { phase: 'failed', why: 'cancelled' }],
  ['under way', { phase: 'failed', why: 'retry' }, { state: 'running' }, 'wait', { phase: 'uploading' }],
  ['waiting again', { phase: 'failed', why: 'retry' }, { state: 'blocked' }, 'wait', { phase: 'queued' }],
  ['waiting on', { phase: 'uploading' }, { state: 'enqueued' }, 'wait', { phase: 'uploading' }],
  ['there', {}, { state: 'succeeded', finishedAt: 5 }, 'done', { phase: 'uploaded', uploadedAt: 5 }],
  ['there before', {}, refused(409), 'done', { phase: 'uploaded', uploadedAt: NOW }],
  ['there, the body says', {}, refused(400, '{"statusCode":"409"}'), 'done', { phase: 'uploaded', uploadedAt: NOW }],
  ['there whatever comes', { phase: 'uploaded' }, refused(500), 'done', { phase: 'uploaded' }],
  ['without its file', {}, refused(-1), 'fail', { phase: 'failed', why: 'missing' }],
  ['refused', {}, refused(400, 'mime type not allowed'), 'fail', { phase: 'failed', why: 'refused 400' }],
  ['late', { signings: 3 }, refused(401), 'sign', { phase: 'queued' }],
  ['late, the body says', {}, refused(400, '{"message":"JWT expired"}'), 'sign', { phase: 'queued' }],
  ['late too often', spent, refused(403), 'fail', { phase: 'failed', why: 'expired' }],
  ['without an answer', {}, { state: 'failed' }, 'sign', { phase: 'queued' }],
  ['unlucky too often', spent, refused(400, '{"statusCode": 503}'), 'fail', { phase: 'failed', why: 'retry' }],
])('a file that is %s', (_, before, answer, step, after) => {
  // It stands between before and after, so an old reason is cleared unless the row expects a new
  // one; toEqual treats undefined as absent.
  const why = undefined; // a reason goes as soon as it no longer holds
  expect(decide(part(before), answer, NOW)).toEqual([part({ ...before, why, ...after }), step]);
});

it('counts signed addresses until a new run', () => {
  const failed = part({ phase: 'failed', why: 'expired', ...spent });
  // A failed part starts again from 0, whereas a queued one keeps its count, as the 1 below shows.
  expect(rearm(failed)).toEqual(part({ signings: 0 }));
  expect(signed(signed(FRESH)).signings).toBe(2);
  expect(rearm(signed(FRESH)).signings).toBe(1);
  expect(alreadyThere(failed, NOW)).toEqual(part({ phase: 'uploaded', uploadedAt: NOW, ...spent }));
});
