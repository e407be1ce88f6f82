import type { CameraSettings } from '@/platform/sound/webrtc.types';
import type { CallState } from '../callState';

const VIDEO_FPS = 24;
const VIDEO_MAX_BITRATE_DIRECT = 800_000; // bits a second
const VIDEO_MAX_BITRATE_GROUP = 450_000; // to each of the others

/** How the camera is opened. */
export const videoConstraints = (): CameraSettings => ({
  facing: 'user',
  width: 640,
  height: 480,
  frameRate: VIDEO_FPS,
});

/** What each link may send at most. */
export const videoCap = (mode: CallState['mode']) => ({
  maxBitrate: mode === 'group' ? VIDEO_MAX_BITRATE_GROUP : VIDEO_MAX_BITRATE_DIRECT,
  maxFramerate: VIDEO_FPS,
});
