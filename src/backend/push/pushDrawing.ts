import { report, reported } from '@/backend/client/report';
import { type CallWindow, findCallWindow } from '@/platform/sound/callWindow';
import { notifications } from '@/platform/background/notifications';

/** The version of push drawing that this phone's native side knows. 0: pushes come as ordinary notifications. */
export function drawsHere(): number {
  try {
    const version = findCallWindow()?.pushDrawing?.();
    return Number.isInteger(version) && Number(version) >= 0 && Number(version) <= 16 ? Number(version) : 0;
  } catch (error) {
    report(error, 'pushDrawing.version');
    return 0;
  }
}

/** Names one notification that the phone has drawn with buttons, as "checkin-" and the check-in's id. */
const TAG = /^[a-z]+-[\da-f-]{36}$/i;

/** Removes a notification, whether the phone's native side drew it or it came as an ordinary one. Never fails. */
export async function clearDrawn(tag: string): Promise<void> {
  if (!TAG.test(tag)) return;
  await onDrawn('pushDrawing.clear', (phone) => phone.pushOp?.('push-clear', { tag }));
  await notifications.dismiss(tag).catch(reported('pushDrawing.dismiss'));
}

/** Shows on a drawn notification that what its button does has failed. Never fails. */
export async function drawnFailed(tag: string, line: string): Promise<void> {
  if (!TAG.test(tag)) return;
  await onDrawn('pushDrawing.failed', (phone) => phone.pushOp?.('push-failed', { tag, line }));
}

async function onDrawn(where: string, act: (phone: CallWindow) => unknown) {
  try {
    const phone = findCallWindow();
    if (phone) await act(phone);
  } catch (error) {
    report(error, where);
  }
}
