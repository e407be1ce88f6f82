import { numberOf } from './fields';
import type { UploadPart } from './uploadPart';

/** A part that has used up this many signed addresses fails when it needs one more. */
export const MAX_SIGNINGS = 4;
/** How long to wait for a job's end before asking for its status again. */
export const POLL_MS = 4_000;

/** What the phone's upload service tells of a job. */
export type JobAnswer = { state: string; httpStatus?: unknown; body?: unknown; finishedAt?: number };

export type UploadStep = 'done' | 'wait' | 'sign' | 'fail';

/** What an upload's answer means: for "expired" and "retry" a new signed address may help. */
function classifyAnswer(status: number, text: string): 'missing' | 'done' | 'expired' | 'retry' | 'refused' {
  if (status === -1) return 'missing';
  if (status >= 200 && status < 300) return 'done';
  // Storage also answers 400 and writes the real status into the body.
  const statuses = [status, Number(/"statusCode"\s*:\s*"?(\d{3})/.exec(text)?.[1] ?? Number.NaN)];
  const hasStatus = (...wanted: number[]) => statuses.some((one) => wanted.includes(one));
  if (hasStatus(409) || /already exists|duplicate/i.test(text)) return 'done';
  if (/jwt|expired|signature|invalid.?token|token.*invalid|exp claim/is.test(text)) return 'expired';
  if (hasStatus(401, 403)) return 'expired';
  return status === 0 || hasStatus(408, 429) || statuses.some((one) => one >= 500) ? 'retry' : 'refused';
}

/** What a job's answer makes of its part, and what to do next. */
export function decide(part: UploadPart, answer: JobAnswer, now: number): [UploadPart, UploadStep] {
  if (part.phase === 'uploaded') return [part, 'done'];
  const uploaded = (): [UploadPart, UploadStep] => [
    { ...inPhase(part, 'uploaded'), uploadedAt: answer.finishedAt || now },
    'done',
  ];
  const failed = (why: string): [UploadPart, UploadStep] => [{ ...part, phase: 'failed', why }, 'fail'];
  const signAgain = (why: string): [UploadPart, UploadStep] =>
    part.signings >= MAX_SIGNINGS ? failed(why) : [inPhase(part, 'queued'), 'sign'];

  switch (answer.state) {
    case 'succeeded':
      return uploaded();
    case 'running':
      return [inPhase(part, 'uploading'), 'wait'];
    case 'enqueued':
    case 'blocked':
      return [part.phase === 'failed' ? inPhase(part, 'queued') : part, 'wait'];
    case 'failed': {
      const status = numberOf(answer.httpStatus) ?? 0;
      const meaning = classifyAnswer(status, typeof answer.body === 'string' ? answer.body : '');
      if (meaning === 'done') return uploaded();
      if (meaning === 'missing') return failed(meaning);
      return meaning === 'refused' ? failed(`refused ${status}`) : signAgain(meaning);
    }
    default:
      return signAgain(answer.state); // the service holds no such job, perhaps because it never got one
  }
}

/** The part once a signed address for it has been handed over. */
export const signed = (part: UploadPart): UploadPart => ({ ...inPhase(part, 'queued'), signings: part.signings + 1 });

/** The part when its object turns out to be there already. */
export const alreadyThere = (part: UploadPart, now: number): UploadPart => ({
  ...inPhase(part, 'uploaded'),
  uploadedAt: part.uploadedAt ?? now,
});

/** Gives a failed part a new run. */
export const rearm = (part: UploadPart): UploadPart =>
  part.phase === 'failed' ? { ...inPhase(part, 'queued'), signings: 0 } : part;

/** The same part when nothing changes: whoever keeps it stores each new one. */
function inPhase(part: UploadPart, phase: UploadPart['phase']): UploadPart {
  if (part.phase === phase && part.why === undefined) return part;
  const moved = { ...part, phase };
  delete moved.why;
  return moved;
}
