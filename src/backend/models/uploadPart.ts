/** One file of an upload that outlives the app's screens. */
export type UploadPart = {
  jobId: string;
  bucket: 'media' | 'moments';
  path: string;
  fileUri: string;
  contentType: string;
  phase: 'queued' | 'uploading' | 'uploaded' | 'failed';
  /** How many signed addresses it has used up. */
  signings: number;
  uploadedAt?: number;
  why?: string;
};
