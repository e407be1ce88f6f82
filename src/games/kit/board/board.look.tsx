/*
 * Renders boards, seat dots and voice panels from made-up data, so that their looks can be
 * compared. A board is a string with one character per cell, row by row from the top. Boards and
 * Large pass such strings to Board, which sizes the grid, turns the characters into seat numbers
 * and renders GameBoard. VoicePanels stands apart and lays partial voice states over shared
 * defaults.
 */
import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { type GameVoiceState, MIC_IDLE } from '@/games/sessions/model/gameVoice';
import { GMGround } from '../gm/GMGround';
import { GameBoard } from './GameBoard';
import { boardSize } from './boardSize';
import { SeatDot, SpeakingDot } from './dots';
import { type LineKind, gridOf } from './lineRules';
import { GameVoicePanel } from '../unused/GameVoicePanel';
import { useSeatColours, useVoiceColours } from './seatColours';

const nothing = () => {};

/**
 * The lists of boards are constants declared further down; this works because they are read on
 * render, once the module has loaded.
 */
export const Threes = () => <Boards kind="tictactoe" boards={threes} />;
export const Fours = () => <Boards kind="connect4" boards={fours} />;
export const Garnet = () => (
  <Dev2Scope variant="room" shared="garnet">
    <Boards kind="tictactoe" boards={threes.slice(1, 3)} />
    <Boards kind="connect4" boards={fours.slice(1, 3)} />
  </Dev2Scope>
);

const Large = ({ kind, board }: { kind: LineKind; board: string }) => (
  <Page>
    <Board kind={kind} board={board} room={316} />
  </Page>
);
export const Three = () => <Large kind="tictactoe" board="XO..X.O.X" />;
export const Four = () => <Large kind="connect4" board={fours[3] ?? ''} />;

/** Empty, begun, won in each direction, drawn. */
const threes = ['.........', 'X...O....', 'XXXOO....', 'XO.XO.X..', 'OX.XO..XO', 'XXO.O.OX.', 'XOXXOOOXX'];
/**
 * Seven cells to a row, six rows. In the full board pairs shift with each row, so no direction has
 * more than two alike in a run and nobody wins.
 */
const fours = [
  '.'.repeat(42),
  `${'.'.repeat(28)}...O...XXOXO..`,
  `${'.'.repeat(28)}.OOO...XXXX...`,
  '..............' + '..O....' + '.XOX...' + 'OXOXX..' + 'XOOXX..',
  '..............' + 'X......' + 'OX.....' + 'XOX.O..' + 'OXOX.O.',
  '..............' + '...O...' + '..OX...' + '.OXX...' + 'OXXO...',
  'XXOOXXO' + 'OOXXOOX' + 'XXOOXXO' + 'OOXXOOX' + 'XXOOXXO' + 'OOXXOOX',
];

const Page = ({ children }: { children: ReactNode }) => (
  <GMGround>
    <ScrollView contentContainerStyle={{ flexDirection: 'row', flexWrap: 'wrap', gap: 16, padding: 22 }}>
      {children}
    </ScrollView>
  </GMGround>
);

function Boards({ kind, boards }: { kind: LineKind; boards: readonly string[] }) {
  // The first two ids differ as strings, so they count as two people. The null keeps its place in
  // the list but gets no dot.
  const seats = ['00000001', '00000001-2', null, '00000003', '00000004'];
  const colours = useSeatColours(seats);
  return (
    <Page>
      {boards.map((board) => (
        <Board key={board} kind={kind} board={board} room={150} />
      ))}
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
        {seats.map((seat, at) => (
          <SeatDot key={seat} colour={colours[at] ?? null} />
        ))}
        <SpeakingDot colour={colours[0] ?? null} speaking />
      </View>
    </Page>
  );
}

function Board({ kind, board, room }: { kind: LineKind; board: string; room: number }) {
  // The width decides here: a room of 150 gives tic-tac-toe cells of 50, and connect four cells of
  // 21, so a board 147 wide.
  const fit = boardSize({ window: { width: room, height: 800 }, ...gridOf(kind), gutter: 0, reserved: 0 });
  // The position in '.XO' is the seat number, so 'XO.' becomes 1, 2, 0.
  const cells = Array.from(board, (cell) => '.XO'.indexOf(cell));
  return <GameBoard kind={kind} board={cells} fit={fit} myMark={1} myTurn onMove={nothing} nameOf={() => 'Ada'} />;
}

const voice = { people: [], heard: [], talking: [], mic: MIC_IDLE, line: null, settings: false } as const;
const does = { join: nothing, leave: nothing, gesture: nothing, openSettings: nothing };

export const VoicePanels = () => {
  const players = ['00000001', '00000002', '00000003'];
  // Both hooks need the same list, as a voice's colour is looked up by the position of its id
  // among the players.
  const colourOf = useVoiceColours(players, useSeatColours(players));
  // Each names only what differs from the defaults and is spread over them last, so that its
  // fields win.
  const states: Partial<GameVoiceState>[] = [
    { status: 'off' },
    { status: 'off', line: 'Voice needs your microphone. You can allow it in Settings.', settings: true },
    { status: 'joining' },
    { status: 'live', people: players, talking: ['00000002'] },
    { status: 'live', people: players.slice(0, 1), mic: { mode: 'locked', offOnLift: false } },
  ];
  return (
    <ScrollView style={{ backgroundColor: useTheme().c['bg.page'] }} contentContainerStyle={{ gap: 28, padding: 22 }}>
      {states.map((state, at) => (
        <GameVoicePanel
          key={at}
          voice={{ ...voice, ...does, status: 'off', ...state }}
          nameOf={(id) => ({ '00000001': 'You', '00000002': 'Annabel-Charlotte' })[id] ?? 'Sam'}
          colourOf={colourOf}
        />
      ))}
    </ScrollView>
  );
};
