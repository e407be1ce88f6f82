/*
 * Checks how single permissions are summed up into grants, with a scripted phone in place of the
 * real permission calls. Each case sets what the phone says in `stands`. Reading returns it, while
 * asking also notes the question in `asked` and throws when the entry is an error.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { Access } from './access.types';
import { askLocation, readGrants } from './permissionGrants';

const yes: Access = { granted: true, mayAsk: false };
const no: Access = { granted: false, mayAsk: true };
const never: Access = { granted: false, mayAsk: false };

/**
 * Hoisted, because vi.mock is moved above the imports and its factory needs this object by then.
 */
const phone = vi.hoisted(() => ({ stands: {} as Record<string, unknown>, asked: [] as string[] }));
vi.mock('./permissions', () => ({
  permissions: {
    read: async (permission: string) => phone.stands[permission],
    async ask(permission: string) {
      phone.asked.push(permission);
      const answer = phone.stands[permission];
      if (answer instanceof Error) throw answer;
      return answer;
    },
  },
}));

beforeEach(() => {
  phone.asked = [];
  phone.stands = { microphone: never, camera: yes, notifications: never };
});

it.each([
  [yes, yes, 'always', false],
  [no, yes, 'always', false], // what a phone says of the background counts first
  [yes, no, 'while', false],
  [yes, never, 'while', true],
  [no, never, 'denied', false],
  [never, never, 'blocked', false],
])(
  'reads %o in use and %o in the background as "%s"',
  async (location, backgroundLocation, word, backgroundBlocked) => {
    Object.assign(phone.stands, { location, backgroundLocation });
    // Microphone and notifications both stand at `never`, yet only notifications come out as
    // blocked.
    const others = { mic: 'denied', camera: 'granted', notifications: 'blocked' };
    expect(await readGrants()).toEqual({ location: word, backgroundBlocked, ...others });
  },
);

it.each([
  [yes, yes, 'always', 2],
  [yes, no, 'while', 2],
  [yes, new Error('no such permission'), 'while', 2],
  [no, yes, 'denied', 1],
  [never, yes, 'blocked', 1],
])('asks for location: %o, then %o, is "%s"', async (location, backgroundLocation, word, questions) => {
  Object.assign(phone.stands, { location, backgroundLocation });
  expect(await askLocation()).toBe(word);
  // With 1 question the background must not come up: a refusal in use ends the asking.
  expect(phone.asked).toEqual(['location', 'backgroundLocation'].slice(0, questions));
});
