import { report } from '@/backend/client/report';
import { fieldsOf, oneOf, textOf } from '@/backend/models/fields';
import type { AudioRoute } from '@/platform/sound/audioRoutes';
import { type CallWindow, findCallWindow } from '@/platform/sound/callWindow';
import { askPhone, hearPhone } from './nativeCall';

/** Mirrors the call to the phone's telecom service, which other apps and headsets follow. */
function telecom(op: string, tell: (phone: CallWindow) => unknown) {
  try {
    const phone = findCallWindow();
    if (phone) tell(phone);
  } catch (error) {
    report(error, `telecom.${op}`);
  }
}

export const telecomRing = (ringId: string, who: string) =>
  telecom('ring', (phone) => phone.telecomRing?.(ringId, who));
/** The room stands for the number. Repeats for one call are fine. */
export const telecomDial = (roomId: string, name: string) =>
  telecom('dial', (phone) => phone.telecomDial?.(roomId, name));
export const telecomAnswered = () => telecom('answered', (phone) => phone.telecomAnswered?.());
export const telecomActive = () => telecom('active', (phone) => phone.telecomActive?.());
export const telecomEndRing = () => telecom('endRing', (phone) => phone.telecomEndRing?.());
export const telecomEnd = () => telecom('end', (phone) => phone.telecomEnd?.());
export const telecomRoute = (route: AudioRoute) => telecom('route', (phone) => phone.telecomRoute?.(route));

const ASKED = ['answer', 'reject', 'hold', 'unhold'] as const;

/** What the user does with the call outside the app, as on a headset. Answers the release. */
export const onTelecom = (handler: (asked: (typeof ASKED)[number]) => void): (() => void) =>
  hearPhone(
    'onTelecom',
    (event) => {
      const asked = oneOf(ASKED, fieldsOf(event).telecom);
      if (asked) handler(asked);
    },
    'telecomRing',
  );

/** Where the telecom service sends the sound, as it says it. Answers the release. */
export const onTelecomAudio = (handler: (report: { route: unknown; routes: unknown }) => void): (() => void) =>
  hearPhone(
    'onTelecomAudio',
    (event) => {
      const { route, routes } = fieldsOf(event);
      handler({ route, routes });
    },
    'telecomRing',
  );

/** Hears when the phone has a network again. Answers the release. */
export function onNetworkChange(handler: () => void): () => void {
  try {
    return hearPhone('onNetworkChange', (event) => {
      if (fieldsOf(event).network === 'available') handler();
    });
  } catch (error) {
    report(error, 'callWindow.network');
    return () => {};
  }
}

/** Whether this build can tell of a Bluetooth headset before the app may use it. */
export const knowsHeadsets = (): boolean => Boolean(findCallWindow()?.bluetoothAudio);

/** The name of the connected Bluetooth headset, or null. */
export const bluetoothHeadset = (): string | null => textOf(askPhone((phone) => phone.bluetoothAudio?.()));
