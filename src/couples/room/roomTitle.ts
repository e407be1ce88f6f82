import { otherWayAtEnd } from '@/design/type/leftToRight';
import { pairName, shortPairName } from './pairName';

const isOwn = (name: string) => name !== '' && name !== 'Us';

/** What the room is called: by the two names, unless it was given one of its own. */
export const roomTitle = (name: string, myName: string, partnerName: string): string =>
  isOwn(name) ? name : pairName(myName, partnerName);

/** The same where there is little room. */
export const shortRoomTitle = (name: string, myName: string, partnerName: string): string =>
  isOwn(name) ? name : shortPairName(myName, partnerName);

/**
 * The last word stands out, and with it all of a name that is written from the right: its parts would change places. A
 * single word stands alone.
 */
export function splitTitle(title: string): { lead: string; tail?: string } {
  const at = title.lastIndexOf(' ', title.length - otherWayAtEnd(title).length - 1);
  return at < 0 ? { lead: title } : { lead: title.slice(0, at), tail: title.slice(at + 1) };
}
