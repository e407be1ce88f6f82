import { fieldsOf } from '@/backend/models/fields';
import type { NativeRing } from '@/platform/sound/callWindow';
import { askPhone, askWhether, hearPhone, tellPhone } from './nativeCall';

/** Lets the phone's own ring screen ring. False when this build has none. */
export const ringNatively = (ring: NativeRing): boolean => tellPhone('ring.native', (phone) => phone.ring(ring));

/** The same for ending it. */
export const cancelNativeRing = (ring: NativeRing): boolean =>
  tellPhone('ring.nativeCancel', (phone) => phone.cancelRing(ring));

/** Says what became of a ring: the app sounds it itself, it was answered or declined here, or nobody did. */
export function nativeRingOp(op: 'taken' | 'done' | 'missed', ring: NativeRing): void {
  tellPhone(`ring.${op}`, (phone) => phone.ringOp?.(op, ring));
}

/** Whether the phone gave this word out itself, so that an answer with it is genuine. */
export const nativeRingNonceOk = (nonce: string): boolean => askPhone((phone) => phone.ringNonceOk?.(nonce)) === true;

/** Whether the phone's ring screen has ended this ring already. */
export const nativeRingOver = (ringId: string): boolean => askPhone((phone) => phone.ringOver?.(ringId)) === true;

/** Whether the app, or its native call screen, is in front. Null when the phone can't tell. */
export const nativeOnScreen = (): boolean | null => askWhether((phone) => phone.isOnScreen?.());

/** Answers the release. */
export const onScreenChange = (handler: (onScreen: boolean) => void): (() => void) =>
  hearPhone('onScreenChange', (event) => handler(Boolean(fieldsOf(event).onScreen)), 'isOnScreen');
