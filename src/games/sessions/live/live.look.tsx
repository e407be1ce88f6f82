/*
 * Draws the live screen in fixed states, so that each look can be seen without playing up to it.
 * Every game look goes through `Live`, which builds a game, works out its dice and hands
 * `GameTable` a whole `play` whose actions do nothing. A look changes the game through `fields`
 * and the rest of the screen through `play`. The last two looks have no game to show and draw
 * `GameUnread` instead.
 */
import type { CircleGame } from '@/backend/models/game';
import { useSeatColours } from '@/games/kit/board/seatColours';
import { GMVoicePill } from '@/games/kit/gm/GMVoicePill';
import { aGame } from '../model/circleGame.fake';
import { useGameVoice } from '../voice/useGameVoice';
import { isInFlight, rollAfter } from './dice/rolls';
import { GameTable } from './GameTable';
import { GameUnread } from './GameUnread';
import type { Play } from './play';

const nothing = () => {};
const people = ['Ada', 'Noor', 'Annabel-Charlotte', 'Sam'].map((name, i) => ({ id: `0000000${i}`, name }));
const [me = '', noor = '', annabel = '', sam = ''] = people.map(({ id }) => id);
const plainName = (userId: string | null) => people.find(({ id }) => id === userId)?.name ?? 'Someone';
const question = {
  q: 'Which of these rivers flows through the largest number of countries?',
  options: ['The Danube', 'The Nile', 'The Rhine, from its spring to the sea', 'The Mekong'],
};

type Looks = { fields: Partial<CircleGame>; play?: Partial<Play> };

/**
 * `fields` and `play` are spread last, so they win over the defaults. The spread is shallow: a
 * look that passes `trivia` replaces the whole entry and has to give every part of it.
 */
function Live({ fields, play }: Looks) {
  const game = aGame({ players: [me, noor], turn: me, ...fields });
  // With no earlier game and no earlier roll, the dice count as found on the table, not as thrown
  // just now.
  const roll = rollAfter(null, null, game, me);
  return (
    <GameTable
      pill={<GMVoicePill live={false} count={0} heard="Noor is in voice" open={false} onPress={nothing} />}
      strip={null}
      play={{
        game,
        me,
        room: {
          id: game.circleId,
          name: 'The lighthouse keepers',
          kind: 'friends',
          role: '',
          isAdmin: false,
          memberId: '',
          disappearSeconds: null,
        },
        headToHead: false,
        nameOf: (userId) => (userId === me ? 'You' : plainName(userId)),
        plainName,
        now: 0,
        busy: false,
        error: null,
        act: nothing,
        nextId: null,
        rematch: nothing,
        toGame: nothing,
        toGames: nothing,
        seatColours: useSeatColours(game.players),
        voice: useGameVoice('circle', null, null),
        hasStrip: false,
        dice: { roll, rolling: isInFlight(roll), land: nothing },
        trivia: { shown: game, question: null, pick: null, marks: [], answer: async () => {} },
        ...play,
      }}
    />
  );
}

const table = { seats: 8, players: [me, noor, annabel, sam] };
/**
 * `as const` keeps the kind a literal; widened to `string` it would no longer fit `CircleGame`.
 */
const dice = { ...table, kind: 'dice', turn: null } as const;
const trivia = { ...table, kind: 'trivia', pack: 'bank:mixed', turn: null, scores: [4, 6, 5, 2] } as const;

export const Hosting = () => <Live fields={{ ...dice, status: 'open' }} />;
/**
 * The user isn't among the players here, unlike in `Hosting`, where they come first.
 */
export const Invited = () => (
  <Live
    fields={{ ...dice, status: 'open', players: [noor, annabel], startsAt: 75_000 }}
    play={{ error: 'You have two games waiting to start already.' }}
  />
);
/**
 * A mark is the seat plus one: the user holds cells 0 and 4, Noor 1 and 8, and the turn stays with
 * the user by default.
 */
export const TicTacToe = () => <Live fields={{ board: [1, 2, 0, 0, 1, 0, 0, 0, 2] }} />;
/**
 * The map names the taken cells of 42 and the others become 0. No four marks stand in line; Noor
 * wins because the user's time ran out.
 */
export const ConnectFourWon = () => (
  <Live
    fields={{
      kind: 'connect4',
      status: 'won',
      winners: [noor],
      endedBy: me,
      forfeit: 'time',
      timed: true,
      board: Array.from({ length: 42 }, (_, at) => ({ 38: 1, 37: 2, 31: 1, 39: 1, 30: 2, 36: 1 })[at] ?? 0),
    }}
  />
);
/**
 * Seats 1 and 2 have rolled 3 and 4, and 6 and 5; the user in seat 0 hasn't.
 */
export const Dice = () => (
  <Live fields={{ ...dice, progress: [0, 1, 1, 0], board: [0, 0, 3, 4, 6, 5, 0, 0], timed: true, deadline: 4_000 }} />
);
/**
 * Two dice for each seat: the sums are 3, 7, 11 and 4, so Annabel in seat 2 wins.
 */
export const DiceWon = () => (
  <Live
    fields={{ ...dice, status: 'won', winners: [annabel], progress: [1, 1, 1, 1], board: [1, 2, 3, 4, 6, 5, 2, 2] }}
  />
);
/**
 * The user's progress of 4 covers rounds 0 to 3, so round 3 is answered: the pick belongs to it,
 * and the fourth mark is its "wrong".
 */
export const Trivia = () => (
  <Live
    fields={{ ...trivia, round: 3, progress: [4, 4, 3, 3], timed: true, deadline: 12_000 }}
    play={{
      trivia: {
        shown: null,
        question,
        pick: { round: 3, pick: 1, right: false, correct: 0, question },
        marks: ['right', 'wrong', 'right', 'wrong'],
        answer: async () => {},
      },
    }}
  />
);
/**
 * Progress 3 in round 3 means that the user has yet to answer, hence three marks and no pick.
 */
export const TriviaOffline = () => (
  <Live
    fields={{ ...trivia, round: 3, progress: [3, 4, 3, 3] }}
    play={{
      trivia: { shown: null, question, pick: null, marks: ['right', 'wrong', 'right'], answer: async () => {} },
      error: "You're offline. Check your connection and try again.",
    }}
  />
);
export const TriviaWon = () => <Live fields={{ ...trivia, status: 'won', winners: [noor] }} />;
export const Failed = () => (
  <GameUnread phase="failed" error="We couldn't load this game. Try again." onRetry={nothing} />
);
export const Loading = () => <GameUnread phase="reading" error={null} onRetry={nothing} />;
