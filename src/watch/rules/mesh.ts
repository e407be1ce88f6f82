import { within } from '@/within';

/** The most people that one phone sends its picture to. */
export const MESH_MAX = 4;

/** Said to whoever wants to send a picture, until somebody comes. */
export const NOBODY_HERE = 'Nobody else is in Watch right now.';

const BUDGET_BPS = 4_000_000;
const LEAST_BPS = 400_000;
const MOST_BPS = 1_500_000;

/** The most bits a second for each viewer's picture; null when there is no need for a limit. */
export const meshBitrate = (viewers: number): number | null =>
  viewers > 1 ? within(Math.floor(BUDGET_BPS / viewers), LEAST_BPS, MOST_BPS) : null;

type Person = { userId: string; name: string };

/** Who of these gets a picture now, and who is left out for want of room. First come, first served. */
export function legsToAdd<Who extends Person>(
  legs: ReadonlyMap<string, unknown>,
  people: readonly Who[],
  most = MESH_MAX,
): { add: Who[]; over: Who[] } {
  const fresh = [
    ...new Map(people.filter(({ userId }) => !legs.has(userId)).map((each) => [each.userId, each])).values(),
  ];
  const room = Math.max(0, most - legs.size);
  return { add: fresh.slice(0, room), over: fresh.slice(room) };
}

export function meshWho([first, second, ...others]: readonly string[]): string {
  if (first === undefined) return 'nobody';
  if (second === undefined) return first || 'Someone';
  return others.length === 0 ? `${first} and ${second}` : `${first} and ${others.length + 1} others`;
}

/** Tells whoever sends to a circle how that stands. */
export function meshHostLine(
  names: readonly string[],
  kind: 'player' | 'screen',
  phase: 'starting' | 'offered' | 'live',
  sound: boolean,
): string {
  const who = meshWho(names);
  const [sees, hears] = names.length === 1 ? ['sees', 'hears'] : ['see', 'hear'];
  if (kind === 'player') {
    return phase === 'live'
      ? `${who} ${sees} your player. Play, pause and skip work for everyone who can control Watch.`
      : `Sending your player to ${who}…`;
  }
  if (phase === 'starting') return 'Allow it when Android asks, and your screen goes to everyone in Watch.';
  if (phase === 'offered') return `Sharing your screen with ${who}…`;
  const heard = sound ? ` and ${hears} your phone through your microphone` : ', without sound';
  return `${who} ${sees} your screen in Watch${heard}. Open any app and play it there.`;
}

export const meshOverLine = (names: readonly string[]): string | null =>
  names.length === 0
    ? null
    : `This phone can send to ${MESH_MAX} people at once, so ${meshWho(names)} can't be reached on this connection.`;
