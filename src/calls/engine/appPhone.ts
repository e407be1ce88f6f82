import { haptic } from '@/backend/push/sounds';
import { callAudio } from '@/platform/callAudio';
import { isInFront, onFrontChange } from '@/platform/foreground';
import { webrtc } from '@/platform/webrtc';
import { onNetworkChange, telecomRoute } from '../phone/telecom';
import type { SessionPhone } from '../session/sessionCore';

/** This phone. */
export const appPhone: SessionPhone = {
  webrtc,
  callAudio,
  foreground: { isInFront, onFrontChange },
  telecomRoute,
  onNetworkChange,
  haptic,
};
