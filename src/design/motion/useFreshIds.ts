import { useState } from 'react';

type End = 'start' | 'end';
type Known = { ids: readonly string[]; from: End; seen: ReadonlySet<string>; fresh: ReadonlySet<string> };

/**
 * The ids that arrived while the list was shown, at the end where new ones arrive. Older pages, which come in at the
 * other end, are never among them. It is the same set until there is another one.
 */
export function useFreshIds(ids: readonly string[], from: End = 'end'): ReadonlySet<string> {
  const [known, setKnown] = useState<Known>(() => ({ ids, from, seen: new Set(ids), fresh: new Set() }));
  if (from === known.from && isSame(ids, known.ids)) return known.fresh;
  const next = follow(known, ids, from);
  setKnown(next);
  return next.fresh;
}

function isSame(a: readonly string[], b: readonly string[]) {
  return a === b || (a.length === b.length && a.every((id, i) => id === b[i]));
}

function follow({ seen, fresh }: Known, ids: readonly string[], from: End): Known {
  const isSeen = (id: string) => seen.has(id);
  const known = from === 'end' ? ids.findLastIndex(isSeen) : ids.findIndex(isSeen);
  const arrived = from === 'end' ? ids.slice(known + 1) : ids.slice(0, known < 0 ? ids.length : known);
  return {
    ids,
    from,
    seen: new Set([...seen, ...ids]),
    fresh: arrived.length > 0 ? new Set([...fresh, ...arrived]) : fresh,
  };
}
