import type { CallWindow } from './callWindow';
import { fakeNativeModule } from '../device/nativeModule.fake';

/** A whole `CallWindow` on a phone that is on screen, with no headset and no ring. */
export const fakeCallWindow = () =>
  fakeNativeModule<CallWindow>('CallWindow', {
    startCall: () => {},
    stopCall: () => {},
    setWindow: () => {},
    ring: () => {},
    cancelRing: () => {},
    isInPictureInPicture: () => false,
    setWindowClock: () => {},
    keepJsAwake: () => {},
    ringOp: () => {},
    ringNonceOk: () => true,
    ringOver: () => false,
    isOnScreen: () => true,
    canFullScreen: () => true,
    bluetoothAudio: () => null,
    telecomRing: () => {},
    telecomDial: () => {},
    telecomAnswered: () => {},
    telecomActive: () => {},
    telecomEndRing: () => {},
    telecomEnd: () => {},
    telecomRoute: () => {},
    pushDrawing: () => 2,
    pushOp: () => {},
    clearChat: () => {},
  });
