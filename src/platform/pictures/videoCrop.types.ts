import type { NativeSubscription } from '../device/nativeModule.types';

/** What to keep of a video. The edges run from -1 (left, bottom) to 1 (right, top) of the picture as it is shown. */
export type VideoCropPlan = {
  jobId: string;
  left: number;
  right: number;
  top: number;
  bottom: number;
  /** Pixels, even numbers. */
  outWidth: number;
  outHeight: number;
  startMs: number;
  /** 0 means to the end. */
  endMs: number;
  /** Bits per second. */
  videoBitrate: number;
};

/** The app's own module that crops, trims and scales a video in one pass, one job at a time. */
export type VideoCrop = {
  probe(uri: string): Promise<{ width: number; height: number; durationMs: number }>;
  /**
   * Writes a new MP4 file into the cache. Rejects with the code "ERR_VIDEO_CROP_BUSY" while another job runs and with
   * "ERR_VIDEO_CROP_CANCELLED" when it was stopped.
   */
  crop(uri: string, plan: VideoCropPlan): Promise<{ uri: string; width: number; height: number }>;
  cancel(): Promise<void>;
  addListener(event: 'onProgress', listener: (event: { jobId: string; fraction: number }) => void): NativeSubscription;
};

export type FindVideoCrop = () => VideoCrop | null;
