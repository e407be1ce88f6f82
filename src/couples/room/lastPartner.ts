import { openAccountStorage } from '@/backend/data/accountStorage';
import { reported } from '@/backend/client/report';

/** Whose name the couple's room had when it was last open on this phone. */
const KEY = 'velmora.couple.partner';

export const notePartner = (name: string): void =>
  void openAccountStorage().write(KEY, name).catch(reported('couples.partner.write'));

/** The name, which is forgotten with it: that the room is gone is news only once, and none to whoever closes it. */
export async function takePartner(): Promise<string | null> {
  const storage = openAccountStorage();
  const name = await storage.read(KEY).catch(() => null);
  if (name !== null) await storage.remove(KEY).catch(reported('couples.partner.write'));
  return name;
}
