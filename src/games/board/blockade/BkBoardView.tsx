/*
 * Draws the board from the viewer's side and turns touches, arrow keys and slider steps into calls
 * to its owner; it keeps no game state itself. Layout is worked out in board units and multiplied
 * by one scale for the screen, and a finger's position is divided by the same scale on the way
 * back. Cells, walls, the proposed wall and pawns are laid in that order, so the later ones lie on
 * top. A given onDrag switches the board from pressing cells to dragging a wall.
 */
import { StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { Press } from '@/design/motion/Press';
import { DEV2_BLOCKADE } from '@/design/tokens/gameColours';
import { useTrivia } from '@/games/kit/look/gameLook';
import type { TriviaTheme } from '@/games/kit/look/triviaTheme';
import { GameHex } from '@/games/kit/look/GameHex';
import { hexOf, initialOf } from '@/games/kit/look/players';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { useSpokenMove } from '@/games/kit/board/useSpokenMove';
import { adjustable } from '@/platform/keys/adjustable';
import { useArrowKeys } from '@/platform/keys/arrowKeys';
import { onOwnGround } from '@/platform/screen/ownColours';
import { wallPlace } from './blockadeView';
import { BK_CELL, BK_N, BK_PITCH, BK_SIZE, wallRect } from './blockadeRules';

/**
 * "goal" is the viewer's, "rivalGoal" the far row of two; "target" a cell to step to; "detour" a rival's way round the
 * proposed wall, and "path" one without a ring.
 */
export type CellTone = 'plain' | 'goal' | 'rivalGoal' | 'target' | 'detour' | 'path';

/** All as the viewer sees the board. */
type Props = {
  /** In dp. */
  side: number;
  /**
   * The index is the cell, counted row by row from the top left.
   */
  tones: readonly CellTone[];
  /**
   * The newest comes last, since the last one is what gets read out as new.
   */
  walls: readonly { key: string; code: number; mine: boolean }[];
  proposed: number | null;
  /**
   * Their order has to stay the same between renders, as a moved pawn is found by its index.
   */
  pawns: readonly { person: GamePerson; cell: number }[];
  me: string | null;
  /**
   * Called for cells whose tone is 'target', and not while onDrag is given.
   */
  onCell?: (cell: number) => void;
  /** Where a finger is, in units of the board. While it can be given, no cell can be pressed. */
  onDrag?: (x: number, y: number) => void;
  /** The places of a wall for those who don't drag. */
  places?: WallPlaces;
};

export type WallPlaces = {
  /**
   * 0 means nowhere yet; the first place is 1.
   */
  at: number;
  of: number;
  /** What a wall there does. */
  said: string;
  step: (direction: 1 | -1) => void;
  /** Up and down on the board. */
  row: (direction: 1 | -1) => void;
};

/** The board's side: as large as the window leaves it beside what else it shows. */
export function useBoardSide(reserved: number): number {
  const { width, height } = useWindowDimensions();
  // The tightest limit counts, but the side doesn't go below 220: a window of 360 by 640 with 470
  // reserved leaves 316 and 170, so the side is 220.
  return Math.max(220, Math.min(BK_SIZE, width - 44, height - reserved));
}

/** The garnet room's accent is the rival's own colour; there the user's walls look like the user's pawn. */
const myWall = ({ acc, you }: TriviaTheme): string => (acc === DEV2_BLOCKADE.rival ? you.fg : acc);

/**
 * The two digits are appended as alpha, so the token has to be a six-digit hex colour.
 */
const RIVAL_RING = `${DEV2_BLOCKADE.rival}E6`; // at 90 %

/**
 * Borders grow and shrink with the board. 'plain' and 'detour' have the same ground, so a detour
 * is told by its ring alone.
 */
function cellLook(tone: CellTone, t: TriviaTheme, scale: number): ViewStyle {
  switch (tone) {
    case 'goal':
      return { backgroundColor: t.soft };
    case 'target':
      return { backgroundColor: t.soft, borderWidth: 2 * scale, borderColor: t.acc };
    case 'rivalGoal':
      return { backgroundColor: DEV2_BLOCKADE.rivalGoal };
    case 'path':
      return { backgroundColor: DEV2_BLOCKADE.path };
    case 'detour':
      return { backgroundColor: t.w(0.11), borderWidth: 1.5 * scale, borderColor: RIVAL_RING };
    case 'plain':
      return { backgroundColor: t.w(0.11) };
  }
}

/** Ringed, or it would be a letter on a pale cell. Whoever has the user's own colour takes that of their walls here. */
function pawnLook(t: TriviaTheme, userId: string, me: string | null, isPlayer: boolean) {
  const look = hexOf(t, userId, me);
  // Somebody who watches has no pawn here to be mistaken for, so colours are swapped only when the
  // viewer plays. A twin's ring takes the colour of its ground, the others' that of the letter.
  const isTwin = isPlayer && userId !== me && look.fg === t.you.fg;
  const { bg, fg } = isTwin ? { bg: DEV2_BLOCKADE.rival, fg: t.onAccent } : look;
  return { bg, fg, ring: isTwin ? bg : fg };
}

/**
 * Counts from 1: with nine cells in a row, cell 76 is eight full rows and four cells more, so "row
 * 9, column 5".
 */
const placeOf = (cell: number) => `row ${Math.floor(cell / BK_N) + 1}, column ${(cell % BK_N) + 1}`;

export function BkBoardView({ side, tones, walls, proposed, pawns, me, onCell, onDrag, places }: Props) {
  const t = useTrivia();
  const scale = side / BK_SIZE;
  const isPlayer = pawns.some(({ person }) => person.userId === me);
  const keys = useArrowKeys({ grid: true });
  // Pawn cells come first in the list, so a pawn's index also finds its former cell in `before`.
  // Walls follow them, and a longer list means that one was added. The viewer's own steps and
  // walls give no line.
  useSpokenMove([...pawns.map(({ cell }) => cell), ...walls.map(({ code }) => code)], (before) => {
    const moved = pawns.find(({ person, cell }, at) => person.userId !== me && before[at] !== cell);
    if (moved) return `${moved.person.name}: ${placeOf(moved.cell)}`;
    const wall = walls.at(-1);
    const isNew = before.length < pawns.length + walls.length;
    return wall && isNew && !wall.mine ? `A new wall: ${wallPlace(wall.code)}` : null;
  });
  const boxOf = (code: number) => {
    const { left, top, width, height } = wallRect(code);
    return { left: left * scale, top: top * scale, width: width * scale, height: height * scale };
  };
  // Undoes the scaling of boxOf: at a scale of 0.5, a finger 60 dp from the left edge is passed on
  // as 120.
  const follow = (finger: { x: number; y: number }) => onDrag?.(finger.x / scale, finger.y / scale);
  // With no minimum distance and a call in onBegin, a mere touch already proposes a wall. The
  // callbacks run on the JS thread because follow calls a React prop.
  const drag = Gesture.Pan().runOnJS(true).enabled(!!onDrag).minDistance(0).onBegin(follow).onUpdate(follow);
  const board = (
    <View
      {...(places ? null : keys)}
      role="group"
      accessibilityLabel="The board"
      style={[styles.board, { width: side, height: side }, onOwnGround(t.page)]}
    >
      {places && (
        <View
          {...adjustable(places.step, places.row).view}
          accessibilityLabel="Where the wall goes"
          aria-valuemin={0}
          aria-valuemax={places.of}
          aria-valuenow={places.at}
          aria-valuetext={places.said}
          style={StyleSheet.absoluteFill}
        />
      )}
      {tones.map((tone, cell) => {
        const look = [
          styles.cell,
          {
            left: (cell % BK_N) * BK_PITCH * scale,
            top: Math.floor(cell / BK_N) * BK_PITCH * scale,
            width: BK_CELL * scale,
            height: BK_CELL * scale,
            borderRadius: 8 * scale,
          },
          cellLook(tone, t, scale),
        ];
        // The remaining cells, the walls and the pawns let touches through, so none of them can
        // swallow a press meant for a target.
        return tone === 'target' && onCell && !onDrag ? (
          <Press
            key={cell}
            onPress={() => onCell(cell)}
            hitSlop={2}
            accessibilityRole="button"
            accessibilityLabel={`Step to ${placeOf(cell)}`}
            style={look}
          />
        ) : (
          <View key={cell} style={[look, styles.still]} />
        );
      })}
      {walls.map(({ key, code, mine }) => (
        <View
          key={key}
          accessible
          accessibilityRole="image"
          accessibilityLabel={`${mine ? 'Your wall' : 'A wall'}: ${wallPlace(code)}`}
          style={[
            styles.cell,
            styles.still,
            boxOf(code),
            { borderRadius: 3 * scale, backgroundColor: mine ? myWall(t) : DEV2_BLOCKADE.rival },
          ]}
        />
      ))}
      {proposed !== null && (
        <View style={[styles.cell, styles.still, styles.proposed, boxOf(proposed), { borderColor: myWall(t) }]} />
      )}
      {pawns.map(({ person, cell }) => (
        <View
          key={person.userId}
          accessible
          accessibilityRole="image"
          accessibilityLabel={`${person.userId === me ? 'You' : person.name}, ${placeOf(cell)}`}
          style={[
            styles.cell,
            styles.still,
            {
              left: ((cell % BK_N) * BK_PITCH + 2) * scale,
              top: Math.floor(cell / BK_N) * BK_PITCH * scale,
            },
          ]}
        >
          <GameHex
            {...pawnLook(t, person.userId, me, isPlayer)}
            letter={initialOf(person.name)}
            w={30 * scale}
            h={34 * scale}
            size={13 * scale}
            inner={{ w: 26 * scale, h: 29.5 * scale }}
          />
        </View>
      ))}
    </View>
  );
  // On the web, 'none' keeps the browser from scrolling the page under a finger that drags a wall;
  // without dragging, the page scrolls as usual.
  return (
    <GestureDetector gesture={drag} touchAction={onDrag ? 'none' : 'auto'}>
      {board}
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  board: { alignSelf: 'center' },
  cell: { position: 'absolute' },
  still: { pointerEvents: 'none' },
  proposed: { borderWidth: 2, borderStyle: 'dashed' },
});
