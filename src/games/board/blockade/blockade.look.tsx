/*
 * Draws the game and its setup in fixed states, with made-up players, so that their looks can be
 * seen without a server. `Game` and `Setup` hold the shared defaults, and the exports below
 * override a few of them. Callbacks do nothing, so the pictures don't change when pressed.
 */
import type { CircleGame } from '@/backend/models/game';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { GMVoicePill } from '@/games/kit/gm/GMVoicePill';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { aGame } from '@/games/sessions/model/circleGame.fake';
import { BkSetup } from './BkSetup';
import { BlockadeGame } from './BlockadeGame';

const nothing = () => {};
const names: Record<string, string> = { ada: 'Ada', noor: 'Annabel-Charlotte', sam: 'Sam', bo: 'Bo' };
const nameOf = (user: string | null) => names[user ?? ''] ?? 'Someone';

/**
 * In the order `parseBoard` reads: ten walls each, pawns on 58 and 22, seats 3 and 4 empty. Seat 1
 * has laid three walls and has 7 left; seat 2 has laid two and has 8.
 */
const two = [10, 58, 22, -1, -1, 7, 8, 0, 0, 2, 3, 0, 0, 133, 2, 1133, 1231, 1105, 2164, 2252];
/**
 * The last move here is 1022, a step onto cell 22, where seat 2 stands.
 */
const four = [6, 58, 22, 40, 42, 4, 3, 6, 5, 0, 0, 0, 0, 1022, 2, 1133, 1231, 2164, 3252, 4277];

type Looks = Partial<CircleGame> & { me?: string | null; couple?: boolean };

/**
 * The fields are spread last so that they win over the defaults. A null `me` stays null, since
 * defaults replace only undefined, and it also takes away `onLeave`.
 */
const Game = ({ me = 'ada', couple = false, ...fields }: Looks) => (
  <BlockadeGame
    game={aGame({ kind: 'blockade', turn: 'ada', board: two, moves: 12, progress: [13, 12], ...fields })}
    me={me}
    nameOf={nameOf}
    headToHead={couple}
    right={<GMVoicePill live={false} count={0} heard={null} open={false} onPress={nothing} />}
    strip={null}
    onBack={nothing}
    onLeave={me ? nothing : undefined}
    onAgain={nothing}
    busy={false}
    error={null}
    refresh={async () => {}}
  />
);

export const MyMove = () => <Game />;
export const TheirMove = () => (
  <Dev2Scope variant="room">
    <Game couple turn="noor" />
  </Dev2Scope>
);
/**
 * Ada holds seat 3 here, so her goal is the right-hand column of the kept board.
 */
export const Four = () => <Game seats={4} players={['noor', 'sam', 'ada', 'bo']} board={four} />;
export const Watching = () => <Game me={null} players={['noor', 'sam', 'ada', 'bo']} seats={4} board={four} />;
export const Won = () => <Game status="won" winners={['ada']} />;

/**
 * `isFour` also turns on the clock and an error line, to show them together.
 */
const Setup = ({ couple = false, isFour = false }) => (
  <TriviaScope mode={couple ? 'couple' : 'group'}>
    <BkSetup
      me={{ userId: 'ada', name: 'You' }}
      other={couple ? { userId: 'noor', name: 'Annabel-Charlotte' } : undefined}
      four={isFour}
      onFour={couple ? undefined : nothing}
      walls={10}
      onWalls={nothing}
      timed={isFour}
      onTimed={nothing}
      label={couple ? 'Challenge Annabel-Charlotte' : 'Open a table'}
      onStart={nothing}
      onBack={nothing}
      busy={false}
      error={isFour ? 'You have two games waiting to start already.' : null}
    />
  </TriviaScope>
);

export const SetupCircle = () => <Setup />;
export const SetupFour = () => <Setup isFour />;
export const SetupCouple = () => (
  <Dev2Scope variant="room">
    <Setup couple />
  </Dev2Scope>
);
