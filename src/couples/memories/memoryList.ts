/*
 * Merges kept memories and traces into one list of entries, newest day first, and cuts that list
 * into years for the headings. `mergeMemories` has to run before `byYear`, which relies on its
 * order. The wording for days and for empty lists is here too.
 */
import type { DayKey } from '@/dayKey';
import { parseKey } from '@/dayKey';
import type { CoupleMemory } from '../data/memories';
import { localDay, type MemoryTrace, type TraceSource } from './memoryTraces';

/** One card of the list. */
export type MemoryEntry = { key: string; day: DayKey } & (
  | { kind: 'kept'; memory: CoupleMemory }
  | { kind: 'trace'; trace: MemoryTrace }
);

export type MemoryFilter = 'all' | 'kept' | TraceSource;

/** The latest day first. Within a day what they did, newest first, then what they kept of it. */
export function mergeMemories(
  kept: readonly CoupleMemory[],
  traces: readonly MemoryTrace[],
  filter: MemoryFilter = 'all',
): MemoryEntry[] {
  // `filter` makes a new array, so sorting it leaves the caller's traces as they were.
  const wanted = traces.filter(({ source }) => filter === 'all' || filter === source).sort((a, b) => b.at - a.at);
  const memories = filter === 'all' || filter === 'kept' ? kept : [];
  // Traces go in ahead of memories. The sort below is stable and compares days alone, so this
  // order is what decides within a day.
  const entries: MemoryEntry[] = [
    ...wanted.map((trace) => ({ kind: 'trace', key: trace.key, day: localDay(trace.at), trace }) as const),
    ...memories.map((memory) => ({ kind: 'kept', key: `kept:${memory.id}`, day: memory.happenedOn, memory }) as const),
  ];
  // Day keys such as '2027-03-05' compare correctly as text. With '2027-03-06' as `b` this gives 1
  // - 0 = 1, so the later day goes first; equal days give 0.
  return entries.sort((a, b) => Number(a.day < b.day) - Number(a.day > b.day));
}

/** Runs of entries of one year. */
export function byYear(entries: readonly MemoryEntry[]): { year: string; entries: MemoryEntry[] }[] {
  const years: { year: string; entries: MemoryEntry[] }[] = [];
  for (const entry of entries) {
    const year = entry.day.slice(0, 4);
    const last = years.at(-1);
    // Looks at the last run alone, so entries that aren't in order of year would give the same
    // year twice.
    if (last?.year === year) last.entries.push(entry);
    else years.push({ year, entries: [entry] });
  }
  return years;
}

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** As in "5 Jun"; the heading over the card names the year. */
export function cardDay(day: DayKey): string {
  const parts = parseKey(day);
  // `parts.m` counts from 1 and the array from 0: '2027-03-05' gives "5 Mar". A key that can't be
  // parsed is shown as it is.
  return parts ? `${parts.d} ${MONTHS[parts.m - 1]}` : day;
}

const COMES_BACK = 'Keep a photo, a note or a milestone, and it comes back here on its day each year.';

const nothing: Record<MemoryFilter, string> = {
  kept: `No memories kept yet. ${COMES_BACK}`,
  watch: 'Nothing watched together yet.',
  plan: 'No plans made yet.',
  photo: 'No photos shared in your chat yet.',
  all: `No memories yet. ${COMES_BACK}`,
};

export const emptyLine = (filter: MemoryFilter): string => nothing[filter];
