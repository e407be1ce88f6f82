/*
 * Runs `placeAccess` on the real phone permission code over a faked `expo-location`. Each case
 * calls it first without asking, then with asking, and compares both answers.
 */
import { expect, it, vi } from 'vitest';
import { placeAccess } from './hotColdData';

/** What the user allows at first, and what they answer. */
const user = vi.hoisted(() => ({ allows: 'none', answers: 'none' }));
vi.mock('@/platform/device/permissions', () => vi.importActual('@/platform/device/permissions.ts'));
vi.mock('react-native', () => ({ PermissionsAndroid: { PERMISSIONS: {} } }));
vi.mock('@/backend/client/supabase', () => ({ supabase: {} }));
vi.mock('expo-location', () => {
  const stands = (accuracy: string) => ({ granted: accuracy !== 'none', canAskAgain: true, android: { accuracy } });
  return {
    getForegroundPermissionsAsync: async () => stands(user.allows),
    requestForegroundPermissionsAsync: async () => stands(user.answers),
  };
});

// The first row shows that exact access isn't asked for again: the answer waiting there is "none",
// which would turn the second result into "off".
it.each([
  ['fine', 'none', 'exact', 'exact'],
  ['coarse', 'fine', 'rough', 'exact'],
  ['coarse', 'coarse', 'rough', 'rough'],
  ['none', 'none', 'off', 'off'],
])(
  'asks who allows "%s" places for exact ones, and takes "%s" for an answer',
  async (allows, answers, known, asked) => {
    // Changed in place, because the fakes read this same object at each call.
    Object.assign(user, { allows, answers });
    expect([await placeAccess(false), await placeAccess(true)]).toEqual([known, asked]);
  },
);
