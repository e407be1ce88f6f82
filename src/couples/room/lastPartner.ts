import { openAccountStorage } from '@/backend/data/accountStorage';
import { reported } from '@/backend/client/report';

/** Whose name the couple's room had when it was last open on this phone. */
const KEY = 'velmora.couple.partner';

export const notePartner = (name: string): void =>
  void openAccountStorage().write(KEY, name).catch(reported('couples.partner.write'));

/** The user has closed the room, and knows it. */
export const forgetPartner = (): Promise<void> =>
  openAccountStorage().remove(KEY).catch(reported('couples.partner.write'));

/** With whom there was a room that is gone by now. That is news only once. */
export async function takeLostPartner(): Promise<string | null> {
  const name = await openAccountStorage()
    .read(KEY)
    .catch(() => null);
  if (name !== null) await forgetPartner();
  return name;
}
