/*
 * Stages the party table in fixed states, without a server: choosing, answering, listening, and
 * the bottle spinning or at rest. Each example passes its differences to Table, which builds the
 * game, picks the panel by kind and puts the actions in the foot.
 */
import { useWindowDimensions } from 'react-native';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import type { CircleGame } from '@/backend/models/game';
import { useSeatColours } from '@/games/kit/board/seatColours';
import { GameFrame } from '@/games/kit/frame/GameFrame';
import { aGame } from '@/games/sessions/model/circleGame.fake';
import { BottlePanel } from './BottlePanel';
import { TruthOrDareActions } from './TruthOrDareActions';
import { TruthOrDarePanel } from './TruthOrDarePanel';

/**
 * Made-up players, one with a long name to strain the layout; their ids run from 00000000 to
 * 00000004.
 */
const people = ['Ada', 'Noor', 'Annabel-Charlotte', 'Sam', 'Bo'].map((name, i) => ({ id: `0000000${i}`, name }));
const players = people.map(({ id }) => id);
/**
 * The defaults give each name a plain string type, as an array place may be undefined to the
 * compiler.
 */
const [me = '', noor = '', annabel = ''] = players;
/**
 * The viewer reads as "You", and an unknown or null user as "Someone".
 */
const nameOf = (user: string | null) =>
  user === me ? 'You' : (people.find(({ id }) => id === user)?.name ?? 'Someone');

/**
 * It is the viewer's turn unless the fields say otherwise, as they are spread last.
 */
function Table(fields: Partial<CircleGame>) {
  const game = aGame({ seats: 8, players, turn: me, ...fields });
  const width = useWindowDimensions().width - 44;
  // The empty act lets the buttons be pressed without sending anything.
  const props = { game, me, busy: false, act: () => {}, nameOf, seatColours: useSeatColours(players), width };
  const Panel = game.kind === 'bottle' ? BottlePanel : TruthOrDarePanel;
  return (
    <GameFrame title="Truth or dare" subtitle="The lighthouse keepers" foot={<TruthOrDareActions {...props} />}>
      <Panel {...props} />
    </GameFrame>
  );
}

export const Choosing = () => <Table kind="truthdare" board={[1, 0, 0, 0, 0, 0, 1, 0, 2, 3]} />;
export const Answering = () => <Table kind="truthdare" board={[2, 2, 172, 1, 0, 0, 1, 0, 1, 2]} />;
export const Listening = () => <Table kind="truthdare" turn={annabel} board={[2, 1, 201, 2, 0, 0, 3]} />;
export const Newer = () => <Table kind="truthdare" turn={noor} board={[2, 1, 999, 0, 0, 0, 3]} />;
export const Spinning = () => <Table kind="bottle" board={[0, 0, 0, 0, 3, 14, 1, 1, 3, 3]} />;
export const Chosen = () => <Table kind="bottle" turn={noor} board={[2, 1, 3, 1, 2, 62, 1, 1, 3, 3]} />;

/** A couple with the spicy prompts on. */
export const Spicy = () => (
  <Dev2Scope variant="room">
    <Table kind="truthdare" players={[me, noor]} board={[2, 2, 512, 3, 0, 0, 1]} />
  </Dev2Scope>
);
