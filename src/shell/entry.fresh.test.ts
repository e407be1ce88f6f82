/*
 * Checks that loading the entry alone defines both background tasks.
 */
import { expect, it, vi } from 'vitest';

/**
 * Mocks are lifted above ordinary constants, so the list they write to has to be lifted too.
 */
const defined = vi.hoisted((): string[] => []);
vi.mock('expo-router/entry', () => ({}));
vi.mock('@/backend/client/supabase', () => ({ supabase: {}, realtimePaused: () => false, onRealtimeResume: () => {} }));
vi.mock('@/backend/client/observability', () => ({ startObservability() {} }));
vi.mock('@/platform/background/tasks', () => ({
  tasks: { defineBackground: (name: string) => defined.push(name), defineHeadless() {} },
}));

it('knows the work of the closed app before any screen loads', async () => {
  await import('./entry.ts');
  // Sorted, so the order of definition does not matter.
  expect(defined.toSorted()).toEqual(['velmora-beacon', 'velmora-delivered']);
});
