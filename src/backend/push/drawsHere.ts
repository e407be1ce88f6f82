import { report } from '@/backend/client/report';
import { findCallWindow } from '@/platform/callWindow';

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
