import { formatAge } from '@/backend/models/time';
import type { HomeDistance } from './kit/heroWords';
import type { Caption } from './kit/HeroCaption';
import { distanceLine, namesLine } from './kit/heroWords';

/** The home tab with a circle and without one, as reports of failures name them. */
export type HomeName = 'sky' | 'home.first';

/** How far what the home tab shows can be relied on. The user's own pause counts before everything else. */
export type Situation = 'paused' | 'offline' | 'stale' | 'fresh';

const PAUSED: Caption = {
  title: 'Distances hidden',
  sub: 'You can’t see them while you’re hidden',
  chip: { label: 'Paused', tone: 'muted' },
};

const offline = (age: string | null): Caption => ({
  title: 'Last known spots',
  sub: age && `Updated ${age}`,
  chip: { label: 'Offline', tone: 'warning' },
});

type Circle = {
  name: string;
  /** One for each of those who share, null where it can't be told. */
  distances: readonly (HomeDistance | null)[];
  exact: boolean;
  /** When anybody was last heard of. */
  newest: string | null;
};

/** What stands under the hero of a circle. */
export function circleCaption(situation: Situation, { name, distances, exact, newest }: Circle, now: number): Caption {
  if (situation === 'paused') return PAUSED;
  if (situation === 'offline') return offline(formatAge(newest, now));
  const sharing = distances.length;
  return {
    title: name,
    sub: distanceLine(distances, exact),
    chip: sharing > 0 ? { label: `${sharing} sharing`, tone: 'accent' } : undefined,
  };
}

/** What stands under the hero of somebody without a circle. */
export function firstCaption(situation: Situation, names: readonly string[], waiting: number): Caption {
  if (situation === 'paused') return PAUSED;
  if (situation === 'offline') return offline(null);
  const joined = waiting > 0 ? `${names.length} joined, ${waiting} waiting` : null;
  return { title: namesLine(names), sub: names.length > 0 ? joined : 'Add someone to see the distance' };
}
