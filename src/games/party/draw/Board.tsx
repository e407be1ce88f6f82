import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector, State } from 'react-native-gesture-handler';
import Svg, { Path } from 'react-native-svg';
import { DEV2_DRAW } from '@/design/tokens/gameColours';
import { useTrivia } from '@/games/kit/look/gameLook';
import { ownColours } from '@/platform/screen/ownColours';
import { createStore, type Store, useStore } from '@/store';
import { type DgStroke, lineThrough, pathOf, type Point } from './dgRules';

/** They are followed, so that a line that comes in draws nothing but itself. */
export type Strokes = Pick<Store<readonly DgStroke[]>, 'get' | 'subscribe'>;

type Props = {
  strokes: Strokes;
  /** Where there is room for it. */
  height: number;
  /** The least height. */
  least?: number;
  /** The number of the ink that is drawn with. */
  ink?: number;
  /** Gets a finished path with the size of the board; absent when the user can't draw. */
  onStroke?: (points: readonly Point[], width: number, height: number) => void;
  label: string;
};

const inkOf = (colour: number): string => DEV2_DRAW.inks[colour - 1] ?? DEV2_DRAW.inks[0];
const pen = { strokeWidth: 4, strokeLinecap: 'round', strokeLinejoin: 'round', fill: 'none' } as const;
const NOTHING: readonly Point[] = [];

/** What a round is drawn on. */
export function Board({ strokes, height, least = 220, ink = 1, onStroke, label }: Props) {
  const { w } = useTrivia();
  const [size, setSize] = useState({ width: 0, height: 0 });
  const [held] = useState(() => createStore(NOTHING)); // only the line under the finger is drawn anew while it grows
  const draw = Gesture.Pan()
    .runOnJS(true)
    .minDistance(0)
    .enabled(!!onStroke)
    .onBegin(({ x, y }) => held.set([{ x, y }]))
    .onUpdate(({ x, y }) => held.set([...held.get(), { x, y }]))
    .onFinalize(({ state }) => {
      const points = held.get();
      // A tap ends as a drag that has failed.
      if (state !== State.CANCELLED && points.length > 0) onStroke?.(points, size.width, size.height);
      // It goes once the finished line stands in its place, which waits until that is on its way.
      setTimeout(() => held.get() === points && held.set(NOTHING));
    });
  return (
    <GestureDetector gesture={draw} touchAction={onStroke ? 'none' : 'auto'}>
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel={label}
        onLayout={({ nativeEvent: { layout } }) => setSize({ width: layout.width, height: layout.height })}
        style={[styles.board, { flexBasis: height, minHeight: least, borderColor: w(0.16) }, ownColours]}
      >
        {size.width > 0 && (
          <>
            <Svg {...size} style={[styles.layer]}>
              <Lines strokes={strokes} {...size} />
            </Svg>
            <Svg {...size} style={[styles.layer]}>
              <HeldLine held={held} ink={ink} />
            </Svg>
          </>
        )}
      </View>
    </GestureDetector>
  );
}

/** So many lines are looked at together when another one comes: a full drawing takes one as fast as an empty one. */
const TOGETHER = 25;

type LinesProps = { width: number; height: number };

function Lines({ strokes, ...size }: LinesProps & { strokes: Strokes }) {
  const all = useStore(strokes);
  return Array.from({ length: Math.ceil(all.length / TOGETHER) }, (_, at) => (
    <Some key={at} strokes={all.slice(at * TOGETHER, (at + 1) * TOGETHER)} {...size} />
  ));
}

const Some = memo(
  function Some({ strokes, ...size }: LinesProps & { strokes: readonly DgStroke[] }) {
    return strokes.map((stroke) => <Line key={stroke.seq} stroke={stroke} {...size} />);
  },
  (before, now) =>
    before.width === now.width &&
    before.height === now.height &&
    before.strokes.length === now.strokes.length &&
    before.strokes.every((stroke, at) => stroke === now.strokes[at]),
);

const Line = memo(function Line({ stroke, width, height }: { stroke: DgStroke; width: number; height: number }) {
  return <Path {...pen} d={pathOf(stroke.pts, width, height)} stroke={inkOf(stroke.colour)} />;
});

function HeldLine({ held, ink }: { held: Store<readonly Point[]>; ink: number }) {
  const points = useStore(held);
  return points.length > 0 && <Path {...pen} d={lineThrough(points)} stroke={inkOf(ink)} />;
}

const styles = StyleSheet.create({
  board: {
    flexGrow: 0,
    flexShrink: 1_000,
    borderRadius: 24,
    borderWidth: StyleSheet.hairlineWidth,
    overflow: 'hidden',
    backgroundColor: DEV2_DRAW.board,
  },
  layer: { position: 'absolute', left: 0, top: 0, pointerEvents: 'none' },
});
