import type { NativeSubscription } from '../device/nativeModule.types';

export type UploadJob = {
  id: string;
  /** A signed upload address. */
  url: string;
  fileUri: string;
  contentType: string;
  /** The backend's public client key. */
  apikey: string;
};

export type UploadJobStatus = {
  /** "enqueued", "blocked", "running", "succeeded" or "failed"; any other text means that there is no such job. */
  state: string;
  /** The server's answer to a failed job, or -1 when the file was missing. */
  httpStatus?: number;
  body?: string;
  /** Milliseconds since 1970. */
  finishedAt?: number;
};

export type UploadEvents = {
  onProgress: { id: string; fraction: number };
  /** Sent when a job has ended, however it ended. */
  onDone: { id: string };
};

/** The app's own module that goes on uploading when the app's screens are gone. */
export type BackgroundUpload = {
  status(id: string): Promise<UploadJobStatus>;
  /** An id that was used before names the new job from then on. */
  enqueue(job: UploadJob): Promise<void>;
  cancel(id: string): Promise<void>;
  cancelAll(): Promise<void>;
  addListener<Name extends keyof UploadEvents>(
    event: Name,
    listener: (event: UploadEvents[Name]) => void,
  ): NativeSubscription;
};

export type FindBackgroundUpload = () => BackgroundUpload | null;
