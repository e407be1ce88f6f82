import type { JoinConsent } from '@/rooms/joinCodes';
import type { RoomKind } from '@/rooms/room';

export const NAME_LENGTH = 40;

export type CircleKind = Extract<RoomKind, 'friends' | 'family'>;

/** The switches of a new circle. `updates` are those of the morning and the evening. */
export type SharedByAll = { place: boolean; feeling: boolean; battery: boolean; updates: boolean };

/** Updates are made of what people do, so that is shared only with both switches on. */
export const consentOf = ({ place, feeling, battery, updates }: SharedByAll): JoinConsent => ({
  place,
  glow: feeling,
  activity: feeling && updates,
  battery,
});

type Circle = [name: string, kind: CircleKind, shared: JoinConsent];

/** Gives the same circle the same id, so that asking again after a lost answer doesn't make a second one. */
export function createCircleIds(newId: () => string) {
  let last = { circle: '', id: '' };
  return (...circle: Circle): string => {
    const text = JSON.stringify(circle);
    if (text !== last.circle) last = { circle: text, id: newId() };
    return last.id;
  };
}
