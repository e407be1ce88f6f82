import type { Href, ImperativeRouter } from 'expo-router';
import type { AuthStatus } from './AuthContext';
import type { Journey, JourneyEvent, JourneyStep } from './JourneyContext';

const STEPS: readonly JourneyStep[] = ['intro', 'circle', 'permissions', 'done'];

const REACHED: Record<JourneyEvent, JourneyStep> = {
  'profile-created': 'intro',
  'intro-seen': 'circle',
  'circle-chosen': 'permissions',
  'permissions-done': 'done',
};

export const SIGNED_OUT_ROUTES: ReadonlySet<string> = new Set(['/welcome', '/email', '/sign-up']);
const ALWAYS_OPEN_ROUTES: ReadonlySet<string> = new Set(['/', '/legal']);
const SIGN_IN_ROUTES: ReadonlySet<string> = new Set([
  ...SIGNED_OUT_ROUTES,
  '/phone',
  '/code',
  '/register',
  '/verify',
  '/set-password',
]);

export const isStep = (value: unknown): value is JourneyStep => STEPS.includes(value as JourneyStep);

/** The step after an event. Null is somebody who never began here, as when the account was made on another phone. */
export function advance(step: JourneyStep | null, event: JourneyEvent): JourneyStep | null {
  const reached = REACHED[event];
  if (step === null) return event === 'profile-created' ? reached : null;
  return STEPS.indexOf(reached) > STEPS.indexOf(step) ? reached : step;
}

type Standing = { auth: AuthStatus; step: JourneyStep | null | 'unread'; invite: string | null };

export function journeyOf({ auth, step, invite }: Standing): Journey {
  if (auth === 'loading') return { kind: 'booting' };
  if (auth === 'profile-error') return { kind: 'profile-error' };
  if (auth !== 'ready') return { kind: auth, invite };
  if (step === 'unread') return { kind: 'booting' };
  return step === null || step === 'done' ? { kind: 'ready', invite } : { kind: 'onboarding', step, invite };
}

/** Where somebody on this journey belongs; null while that can't be told. */
export function homeOf(journey: Journey): string | null {
  switch (journey.kind) {
    case 'booting':
    case 'profile-error':
      return null;
    case 'signed-out':
      return '/welcome';
    case 'needs-code':
      return '/verify';
    case 'needs-password':
      return '/set-password';
    case 'needs-profile':
      return '/register';
    case 'onboarding':
      if (journey.step === 'intro') return '/intro/1';
      if (journey.step === 'permissions') return '/permissions/location';
  }
  return journey.invite ? inviteRoute(journey.invite) : '/sky';
}

const PERSON = 'person:';

export const joinRoute = (code: string): string => `/join?code=${encodeURIComponent(code)}`;

/** What opens an invite: a room's code, or "person:" and somebody's personal one. */
export const inviteRoute = (invite: string): string =>
  invite.startsWith(PERSON) ? `/people?code=${encodeURIComponent(invite.slice(PERSON.length))}` : joinRoute(invite);

/** The invite that a link holds, if any: of its path without the query, and of the query's code. */
function inviteCodeOf(path: string, code?: string | null): string | null {
  const [, kind, segment = ''] = /^\/([cj])\/([^/?#]*)/.exec(path) ?? [];
  if (kind === 'c') {
    const person = lettersAndDigits(decoded(segment), 12);
    return person.length >= 6 ? PERSON + person : null;
  }
  const room = lettersAndDigits(kind === 'j' ? decoded(segment) : path === '/join' ? code : '', 6);
  return room.length === 6 ? room : null;
}

const lettersAndDigits = (text: string | null | undefined, most: number): string =>
  (text ?? '')
    .replace(/[^a-z\d]/gi, '')
    .slice(0, most)
    .toUpperCase();

function decoded(segment: string): string {
  try {
    return decodeURIComponent(segment);
  } catch {
    return ''; // broken escapes
  }
}

/** Where somebody must go instead of where they are, if anywhere, and the invite to keep until they can use it. */
export type RouteDecision = { to: string | null; keep: string | null };

const STAY: RouteDecision = { to: null, keep: null };

export function decide(journey: Journey, path: string, code?: string | null): RouteDecision {
  const home = homeOf(journey);
  const isOpen = ALWAYS_OPEN_ROUTES.has(path);
  switch (journey.kind) {
    case 'booting':
      return STAY;
    case 'profile-error':
      return path === '/' ? STAY : { to: '/', keep: null };
    case 'signed-out': {
      const keep = inviteCodeOf(path, code);
      return !keep && (isOpen || SIGNED_OUT_ROUTES.has(path)) ? STAY : { to: home, keep };
    }
    case 'onboarding':
    case 'ready':
      return SIGN_IN_ROUTES.has(path) ? { to: home, keep: null } : STAY;
  }
  return isOpen || path === home ? STAY : { to: home, keep: inviteCodeOf(path, code) };
}

/** Goes there with nothing left to go back to. */
export function startOver(
  router: Pick<ImperativeRouter, 'canDismiss' | 'dismissAll' | 'replace'>,
  route: string,
): void {
  if (router.canDismiss()) router.dismissAll();
  router.replace(route as Href);
}
