import { fieldsIn } from './fields';

/** Whether the phone holds what belongs to somebody else than the user, if there is one. */
export const needsWipe = (mark: string | null, userId: string | null): boolean => mark !== null && mark !== userId;

type Owned = { owner?: string | null };

/** What the owner may see of a stored list. Items from before lists carried an owner are taken over when `adopt` says so. */
export function ownedBy<Item extends Owned>(
  items: readonly Item[],
  owner: string | null | undefined,
  adopt = false,
): Item[] {
  if (!owner) return [];
  return items.filter((item) => (item.owner ? item.owner === owner : adopt));
}

export const tagOwner = <Item extends Owned>(items: readonly Item[], owner: string): Item[] =>
  items.map((item) => (item.owner ? item : { ...item, owner }));

/** A draft as it is stored. */
export const packDraft = (owner: string, text: string): string => JSON.stringify({ o: owner, t: text });

/** A stored draft, when it is the owner's. `legacy` lets plain text count, as drafts were stored before they had one. */
export function unpackDraft(
  stored: string | null | undefined,
  owner: string | null | undefined,
  legacy = false,
): string {
  if (!stored || !owner) return '';
  const { o, t } = fieldsIn(stored);
  if (typeof o !== 'string') return legacy ? stored : '';
  return o === owner && typeof t === 'string' ? t : '';
}
