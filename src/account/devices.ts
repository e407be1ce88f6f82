import { ask } from '@/backend/client/ask';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { lacksProcedure } from '@/backend/data/missing';
import { config } from '@/platform/device/config';
import { device } from '@/platform/device/device';
import { modelLabel, sortDevices, toDeviceSession, variantOf, versionLabel, type DeviceSession } from './deviceSession';

/** Tells the backend what this phone is called in the list of devices. Never fails. */
export async function labelThisDevice(): Promise<void> {
  const label = {
    p_model: modelLabel(device.manufacturer, device.model),
    p_variant: variantOf(config.variant),
    p_version: versionLabel(config.version ?? device.installedVersion),
  };
  try {
    await ask(supabase.rpc('label_this_device', label));
  } catch (error) {
    if (!lacksProcedure(error)) report(error, 'devices.label');
  }
}

/** Every phone that is signed in to the account, this one first. */
export async function myDevices(): Promise<DeviceSession[]> {
  const rows = (await ask(supabase.rpc('my_devices'))) ?? [];
  return sortDevices(rows.map(toDeviceSession).filter((found) => found !== null));
}

/** False when that phone was signed out already. */
export const endSession = async (sessionId: string): Promise<boolean> =>
  (await ask(supabase.rpc('end_my_session', { p_session: sessionId }))) === true;

/** Signs every other phone out, and answers how many there were. */
export async function endOtherSessions(): Promise<number> {
  const ended: unknown = await ask(supabase.rpc('end_other_sessions'));
  return typeof ended === 'number' ? ended : 0;
}
