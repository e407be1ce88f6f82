/*
 * Shows a whole connect four game inside GameFrame, with fixed names, scores and pieces: in the
 * usual look, in the garnet one, and with the question about ending over it. The handlers do
 * nothing, so the scenes stay as they are.
 */
import { useWindowDimensions } from 'react-native';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { GameBoard } from '../board/GameBoard';
import { boardSize } from '../board/boardSize';
import { GMScoreStrip } from '../gm/GMScoreStrip';
import { GMVoicePill } from '../gm/GMVoicePill';
import { GMLine } from '../gm/gmTexts';
import { EndSheet } from './EndSheet';
import { GAME_HEAD, GameFrame, GMPrimary } from './GameFrame';

const nothing = () => {};

export const Live = () => <AGame />;
export const InGarnet = () => (
  <Dev2Scope variant="room" shared="garnet">
    <AGame />
  </Dev2Scope>
);
/**
 * The sheet is rendered next to the game, because the frame opens its own only after a press on
 * the stop button.
 */
export const Ending = () => (
  <>
    <AGame />
    <EndSheet
      title="Give up?"
      note="In a timed game, leaving counts as a loss."
      label="Give up"
      onStay={nothing}
      onEnd={nothing}
    />
  </>
);

function AGame() {
  // The gutter is the one GameFrame pads its body with, so the board fits the width that is left.
  const fit = boardSize({
    window: useWindowDimensions(),
    cols: 7,
    rows: 6,
    gutter: space.gutter,
    reserved: GAME_HEAD + 250,
  });
  // Maps a cell to its seat; cells that are not listed become 0. Cell 38 is row 5, column 3, and
  // 31 lies right above it.
  const board = Array.from({ length: 42 }, (_, at) => ({ 38: 1, 37: 2, 31: 1, 39: 1, 30: 2, 36: 1 })[at] ?? 0);
  return (
    <GameFrame
      title="Connect four"
      subtitle="The lighthouse keepers"
      right={<GMVoicePill live={false} count={0} heard="Annabel is in voice" open={false} onPress={nothing} />}
      onEnd={nothing}
      foot={<GMPrimary label="Play again" onPress={nothing} />}
    >
      <GMScoreStrip
        left={{ name: 'You', letterOf: 'Noor', you: true, active: true, state: 'Your turn' }}
        right={{ name: 'Annabel', you: false, active: false, state: 'Waiting' }}
        figure={[12, 9]}
        figureLabel="wins"
        style={{ marginTop: 0, marginHorizontal: 0 }}
      />
      <GameBoard kind="connect4" board={board} fit={fit} myMark={1} myTurn onMove={nothing} />
      <GMLine>Your turn.</GMLine>
    </GameFrame>
  );
}
