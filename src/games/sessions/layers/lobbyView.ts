/*
 * Turns a lobby into the texts and flags that its views show, for one user at one moment. It is a
 * plain function with no clock of its own, so it has to be called again with a new `now` for the
 * countdown to move.
 */
import { areaLine, radiusOf, starterHides } from '@/games/party/hot-and-cold/hotColdRules';
import { canJoin, isSeated, seated } from '../model/circleGame';
import { GAME_NAME } from '../model/gameKinds';
import type { GamePerson } from '../model/gamePerson';
import { type LiveLobby, lobbyClock, unseenLine } from '../model/lobby';

/** What is said of a lobby; `now` is the server's time. */
export function lobbyView(
  { game, roster, names }: LiveLobby,
  me: string | null,
  now: number,
  room: string | undefined,
) {
  const nameOf = (userId: string | null | undefined) => names.get(userId ?? '') ?? 'Someone';
  // Without a start time the countdown stands at its end: nothing is left and `part` is 0.
  const startsAt = game.startsAt ?? now;
  const people: GamePerson[] = seated(game).map((userId) => ({ userId, name: nameOf(userId) }));
  // The first player is the host; an empty list gives null, and the name falls back to "Someone".
  const [host = null] = game.players;
  const clock = lobbyClock(startsAt, now) ?? '0:00';
  const mayJoin = canJoin(game, me);
  const isIn = isSeated(game, me);
  const hostName = nameOf(host);
  // The phrase lands in the middle of a sentence, so its capital goes.
  const area = areaLine(radiusOf(game)).replace('Within', 'within');
  // `part` drops below 0 after the start, so whoever draws it has to bound it; the `Math.max`
  // avoids a division by zero when a game starts the moment it is made. Someone who neither can
  // join nor has a seat gets "Watch" and no `main`. The null check on `host` keeps an empty lobby
  // from saying "Hosted by you" when `me` is null too.
  return {
    clock,
    /** What is left of the countdown, as a share of the time since the game was opened. */
    part: (startsAt - now) / Math.max(1, startsAt - game.createdAt),
    people,
    host: { userId: host ?? '', name: hostName },
    title: GAME_NAME[game.kind],
    mayJoin,
    action: mayJoin ? 'Join' : isIn ? 'Open' : 'Watch',
    main: mayJoin ? 'Join the lobby' : isIn ? 'Open the game' : null,
    waiting: `${people.length} waiting`,
    unseen: unseenLine(
      roster.people
        .filter(({ userId, state }) => state === 'unseen' && userId !== me)
        .map(({ userId }) => nameOf(userId)),
    ),
    kicker: `${room ?? 'Your circle'} · lobby`,
    sub: `Hosted by ${host !== null && host === me ? 'you' : hostName}`,
    invite: {
      title: `${hostName} wants you for Hot & Cold`,
      line: `${starterHides(game) ? `${hostName} is hiding ${area}` : `Someone hides at random, ${area}`} · starts in ${clock}`,
    },
  };
}
