import { haptic } from '@/backend/push/sounds';
import { callAudio } from '@/platform/sound/callAudio';
import { isInFront, onFrontChange } from '@/platform/background/foreground';
import { webrtc } from '@/platform/sound/webrtc';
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
