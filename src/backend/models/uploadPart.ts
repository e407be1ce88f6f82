import { from0To1 } from '@/within';
import { numberOf, oneOf, textOf } from './fields';

const BUCKETS = ['media', 'moments'] as const;
const PHASES = ['queued', 'uploading', 'uploaded', 'failed'] as const;

/** One file of an upload that outlives the app's screens. */
export type UploadPart = {
  jobId: string;
  bucket: (typeof BUCKETS)[number];
  path: string;
  fileUri: string;
  contentType: string;
  phase: (typeof PHASES)[number];
  /** How many signed addresses it has used up. */
  signings: number;
  uploadedAt?: number;
  /** Why it failed: "missing", "expired", "retry", "refused" with the HTTP status, or how the job ended. */
  why?: string;
};

export const newPart = (
  file: Pick<UploadPart, 'jobId' | 'bucket' | 'path' | 'fileUri' | 'contentType'>,
): UploadPart => ({
  ...file,
  phase: 'queued',
  signings: 0,
});

export const jobIdFor = (prefix: string, rest: string): string => `${prefix}-${rest}`;

/** Whether the phone's upload service can read the file by itself. */
export const canHandOff = (uri: unknown): uri is string => typeof uri === 'string' && /^file:\/\/./s.test(uri);

/** The files of a chat item in the order in which they are sent: a video's thumbnail comes before the video. */
export function chatParts(item: {
  localId: string;
  kind: string;
  path: string;
  uri: string;
  thumbUri?: string | null;
  thumbPath?: string | null;
  contentType: string;
}): UploadPart[] {
  const { localId, kind, path, uri, thumbUri, thumbPath, contentType } = item;
  const main = newPart({ jobId: jobIdFor('chat', localId), bucket: 'media', path, fileUri: uri, contentType });
  if (kind !== 'video' || !thumbUri || !thumbPath) return [main];
  const jobId = jobIdFor('thumb', localId);
  return [newPart({ jobId, bucket: 'media', path: thumbPath, fileUri: thumbUri, contentType: 'image/jpeg' }), main];
}

/** The parts that a stored item holds. One bad part spoils them all, and the caller builds them anew. */
export function restoreParts(stored: unknown): UploadPart[] | undefined {
  if (!Array.isArray(stored) || stored.length === 0) return undefined;
  const parts = stored.map(partOf);
  return parts.every((part) => part !== null) ? parts : undefined;
}

function partOf(stored: unknown): UploadPart | null {
  const fields: { readonly [Field in keyof UploadPart]?: unknown } = Object(stored);
  const jobId = textOf(fields.jobId);
  const bucket = oneOf(BUCKETS, fields.bucket);
  const path = textOf(fields.path);
  const fileUri = textOf(fields.fileUri, 4_000);
  const contentType = textOf(fields.contentType);
  if (!jobId || !bucket || !path || !canHandOff(fileUri) || !contentType) return null;
  const uploadedAt = numberOf(fields.uploadedAt);
  const why = textOf(fields.why);
  return {
    jobId,
    bucket,
    path,
    fileUri,
    contentType,
    phase: oneOf(PHASES, fields.phase) ?? 'queued',
    signings: numberOf(fields.signings) ?? 0,
    ...(uploadedAt !== null && { uploadedAt }),
    ...(why !== null && { why }),
  };
}

/** How an upload of several files stands as a whole. */
export function sendState(
  parts: readonly UploadPart[] | undefined,
  isSent = false,
): 'sent' | 'queued' | 'failed' | 'uploaded' | 'uploading' {
  if (isSent) return 'sent';
  const phases = parts?.map((part) => part.phase) ?? [];
  if (phases.includes('failed')) return 'failed';
  if (phases.length > 0 && phases.every((phase) => phase === 'uploaded')) return 'uploaded';
  return phases.some((phase) => phase === 'uploading' || phase === 'uploaded') ? 'uploading' : 'queued';
}

/** From 0 to 1, by the main file alone: a thumbnail takes no time worth showing. */
export function sendProgress(parts: readonly UploadPart[] | undefined, fraction?: number | null): number {
  const phase = parts?.at(-1)?.phase;
  if (phase === 'uploaded') return 1;
  return phase === 'uploading' ? from0To1(fraction || 0) : 0;
}
