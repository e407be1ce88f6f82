import { report } from '@/backend/client/report';
import { forgetReopening, noteReopening } from '@/backend/data/reopening';
import { updates } from '@/platform/background/updates';

let running: Promise<boolean> | null = null;

async function restart(path: string): Promise<boolean> {
  try {
    await noteReopening(path);
    await updates.restart();
    return true;
  } catch (error) {
    running = null;
    report(error, 'updates.reload');
    await forgetReopening().catch(() => {});
    return false;
  }
}

/** Starts the app again with its newest scripts, at the same screen. Answers false when it goes on as it is. */
export const restartApp = (path: string): Promise<boolean> => (running ??= restart(path));
