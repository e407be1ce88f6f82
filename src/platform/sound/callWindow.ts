import { findNativeModule } from '../device/nativeModule';
import type { NativeSubscription } from '../device/nativeModule.types';

/** A ring as the native side gets it. A field that is not known is left out. */
export type NativeRing = Partial<
  Record<
    'kind' | 'roomId' | 'callKey' | 'mode' | 'media' | 'from' | 'ringId' | 'who' | 'line' | 'photo' | 'why' | 'colour',
    string
  >
>;

export type CallWindowEvent =
  | 'onScreenChange'
  | 'onTelecom'
  | 'onTelecomAudio'
  | 'onNetworkChange'
  | 'onAction'
  | 'onPictureInPictureChange';

/**
 * The app's own module for the call service, the picture-in-picture window, the native ring screen, the phone's
 * telecom service, and notifications with buttons. Operations marked optional are missing from older builds.
 * Whatever it answers or sends is unknown until the caller has read it.
 */
export type CallWindow = {
  /** Shows or updates the notice of a running call. `since` is when it connected (ms), 0 before that. */
  startCall(title: string, text: string, since: number, colour: string): unknown;
  stopCall(): unknown;
  /** Whether leaving the app turns the call into a small window, and that window's shape. */
  setWindow(armed: boolean, video: boolean, width: number, height: number): unknown;
  ring(ring: NativeRing): unknown;
  cancelRing(ring: NativeRing): unknown;
  isInPictureInPicture(): unknown;
  addListener(event: CallWindowEvent, listener: (event: unknown) => void): NativeSubscription;

  /** The window's clock, or a word in its place while `since` is 0. */
  setWindowClock?(since: number, word: string, colour: string, pageColour: string): unknown;
  /** Keeps the scripts running while a call rings or runs. */
  keepJsAwake?(on: boolean): unknown;
  ringOp?(op: 'taken' | 'done' | 'missed', ring: NativeRing): unknown;
  /** Whether an answer on the native ring screen is genuine. */
  ringNonceOk?(nonce: string): unknown;
  ringOver?(ringId: string): unknown;
  isOnScreen?(): unknown;
  /** Whether calls may show over the lock screen. */
  canFullScreen?(): unknown;
  /** The name of the connected Bluetooth headset. */
  bluetoothAudio?(): unknown;

  telecomRing?(ringId: string, who: string): unknown;
  telecomDial?(roomId: string, name: string): unknown;
  telecomAnswered?(): unknown;
  telecomActive?(): unknown;
  telecomEndRing?(): unknown;
  telecomEnd?(): unknown;
  telecomRoute?(route: string): unknown;

  /** The version of push drawing that this build knows. */
  pushDrawing?(): unknown;
  /** Removes a drawn notification, or shows a line of failure on it. */
  pushOp?(op: 'push-clear', drawn: { tag: string }): unknown;
  pushOp?(op: 'push-failed', drawn: { tag: string; line: string }): unknown;
  /** Clears the notifications that were drawn for a room's chat. */
  clearChat?(roomId: string): unknown;
};

export const findCallWindow = () => findNativeModule<CallWindow>('CallWindow');
