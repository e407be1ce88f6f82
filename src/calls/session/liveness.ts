import { fieldsOf, looseNumber } from '@/backend/models/fields';
import type { Link } from './link';

/** Long enough for sound to arrive on any network. A muted microphone sends silence. */
const LISTEN_MS = 1_000;

async function packetsOf({ connection }: Link): Promise<number> {
  let packets = 0;
  (await connection.getStats()).forEach((entry) => {
    const { type, packetsReceived } = fieldsOf(entry);
    if (type === 'inbound-rtp') packets += looseNumber(packetsReceived) ?? 0;
  });
  return packets;
}

/** Whether the other side is gone. The connection itself takes five seconds and more to notice. */
export async function hasFallenSilent(link: Link): Promise<boolean> {
  try {
    const before = await packetsOf(link);
    await new Promise((resolve) => setTimeout(resolve, LISTEN_MS));
    return (await packetsOf(link)) === before;
  } catch {
    return false;
  }
}
