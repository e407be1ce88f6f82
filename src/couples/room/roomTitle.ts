import { pairName } from './pairName';

/** What the room is called: by the two names, unless it was given one of its own. */
export const roomTitle = (name: string, myName: string, partnerName: string): string =>
  name === '' || name === 'Us' ? pairName(myName, partnerName) : name;

/** The last word stands out. A single word stands alone. */
export function splitTitle(title: string): { lead: string; tail?: string } {
  const at = title.lastIndexOf(' ');
  return at < 0 ? { lead: title } : { lead: title.slice(0, at), tail: title.slice(at + 1) };
}
