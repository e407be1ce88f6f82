/*
 * Shows a picture or film under a frame and hands back the part inside the frame as fractions. The
 * stage's layout gives `bounds`, the box in which the media is shown, and a first frame within it.
 * One shared value holds that frame in dp: drags and arrow keys write to it through moveFrame and
 * resizeFrame, and the shades, the border and the corner handles take their places from it. The
 * parent hears of the frame only when the confirm button reads it.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { movable } from '@/platform/keys/movable';
import { Button } from '@/ui/classic/Button';
import { Chip } from '@/ui/classic/Chip';
import {
  containBox,
  type CropAspect,
  type CropCorner,
  type CropFractions,
  type LayoutRect,
  moveFrame,
  resizeFrame,
  startFrame,
  toFractions,
} from './cropMath';

/**
 * The side of a corner's touch area in dp. It is twice the width of the dot drawn in it, so that a
 * finger can find the corner.
 */
const HANDLE = 28;
/** What an arrow key or a screen reader moves by, in dp. */
const STEP = 16;
/**
 * Stands for "not laid out yet": until the first onLayout the media and the frame have no size.
 */
const NOWHERE: LayoutRect = { x: 0, y: 0, width: 0, height: 0 };
const CORNERS = ['tl', 'tr', 'bl', 'br'] as const;

type Props = {
  /** Pixels. */
  mediaWidth: number;
  mediaHeight: number;
  /** The picture or film, which fills the place that it is given. */
  children: ReactNode;
  onCancel: () => void;
  /**
   * Gets fractions and not dp, so the caller can apply them to the full-size media, however large
   * it was shown here.
   */
  onDone: (part: CropFractions) => void;
  busy?: boolean;
};

/** Lets the user cut a picture to a frame over it. Covers the screen. */
export function CropFrame({ mediaWidth, mediaHeight, children, onCancel, onDone, busy = false }: Props) {
  const { c } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const [aspect, setAspect] = useState<CropAspect>('free');
  const [bounds, setBounds] = useState(NOWHERE);
  // A shared value and not state, so a drag restyles the views without rendering the component at
  // each movement. `bounds` changes only with the layout and can be state.
  const frame = useSharedValue(NOWHERE);

  // Begins with a fresh frame, so whatever was dragged before is given up. `next` is passed on
  // directly because `aspect` keeps its old value until the next render.
  function choose(next: CropAspect) {
    setAspect(next);
    frame.set(startFrame(bounds, next));
  }
  // Runs again whenever the stage changes its size, as when a window is resized. The old frame was
  // in dp of the old box, so a new one is started in the new box, with the chosen aspect kept.
  function layOut(width: number, height: number) {
    const next = containBox(width, height, mediaWidth, mediaHeight);
    setBounds(next);
    frame.set(startFrame(next, aspect));
  }

  return (
    <View style={[styles.whole, { paddingTop: top, backgroundColor: c['bg.page'] }]}>
      <View style={styles.head}>
        <Text variant="display.2" accessibilityRole="header" style={styles.title}>
          Crop
        </Text>
        <Chip label="Free" selected={aspect === 'free'} onPress={() => choose('free')} />
        <Chip label="Square" selected={aspect === 'square'} onPress={() => choose('square')} />
      </View>
      <View style={styles.stage}>
        <View
          onLayout={({ nativeEvent: { layout } }) => layOut(layout.width, layout.height)}
          style={StyleSheet.absoluteFill}
        >
          <View style={[styles.media, boxOf(bounds)]}>{children}</View>
          <Shades frame={frame} colour={alpha(c['bg.page'], 0.6)} />
          <Frame frame={frame} bounds={bounds} aspect={aspect} />
        </View>
      </View>
      <View style={[styles.foot, { paddingBottom: bottom + space[9] }]}>
        <Button kind="secondary" label="Cancel" onPress={onCancel} style={styles.button} />
        <Button
          label="Use this crop"
          state={busy ? 'working' : 'idle'}
          onPress={() => onDone(toFractions(frame.get(), bounds))}
          style={styles.button}
        />
      </View>
    </View>
  );
}

/**
 * Called in a plain render for the media and inside an animated style for the frame. The second
 * runs on the UI thread, which is why it has to be a worklet.
 */
function boxOf({ x, y, width, height }: LayoutRect) {
  'worklet';
  return { left: x, top: y, width, height };
}

/** Darkens what lies outside the frame. */
function Shades({ frame, colour }: { frame: SharedValue<LayoutRect>; colour: string }) {
  // Four strips surround the frame. With a frame at x 40, y 100, 200 wide and 300 high, this one
  // is 100 high, the one below starts at 400, the left one is 40 wide and the right one starts at
  // 240. The side strips cover only the frame's own height, as the translucent colour would look
  // darker wherever two of them overlapped.
  const above = useAnimatedStyle(() => ({ height: Math.max(0, frame.get().y) }));
  const below = useAnimatedStyle(() => ({ top: frame.get().y + frame.get().height }));
  const before = useAnimatedStyle(() => {
    const { x, y, height } = frame.get();
    return { top: y, height, width: Math.max(0, x) };
  });
  const after = useAnimatedStyle(() => {
    const { x, y, width, height } = frame.get();
    return { top: y, height, left: x + width };
  });
  const shade = { backgroundColor: colour };
  return (
    <View style={[StyleSheet.absoluteFill, styles.still]}>
      <Animated.View style={[styles.above, shade, above]} />
      <Animated.View style={[styles.below, shade, below]} />
      <Animated.View style={[styles.before, shade, before]} />
      <Animated.View style={[styles.after, shade, after]} />
    </View>
  );
}

type FrameProps = { frame: SharedValue<LayoutRect>; bounds: LayoutRect; aspect: CropAspect };

/**
 * Draws the border and then the four handles as its siblings, not its children. All of them are
 * therefore placed in the same coordinates as `bounds`, and the handles, coming later, get the
 * touches at the corners.
 */
function Frame({ frame, bounds, aspect }: FrameProps) {
  const { c } = useTheme();
  const move = useDrag(frame, (start, x, y) => {
    'worklet';
    return moveFrame(start, x, y, bounds);
  });
  const placed = useAnimatedStyle(() => boxOf(frame.get()));
  return (
    <>
      <GestureDetector gesture={move} touchAction="none">
        <Animated.View
          {...movable((right, down) => frame.set(moveFrame(frame.get(), right * STEP, down * STEP, bounds)))}
          accessible
          role="group"
          accessibilityLabel="Crop frame. Drag to move it, drag a corner to size it."
          style={[styles.frame, { borderColor: c['ink.on'] }, placed]}
        />
      </GestureDetector>
      {CORNERS.map((corner) => (
        <Handle key={corner} corner={corner} frame={frame} bounds={bounds} aspect={aspect} />
      ))}
    </>
  );
}

/**
 * Tells the four handles apart for a screen reader; the tests find a corner by these words too.
 */
const NAMES: Record<CropCorner, string> = {
  tl: 'top left',
  tr: 'top right',
  bl: 'bottom left',
  br: 'bottom right',
};

/** Lies over the frame, so that a drag which begins here sizes it. */
function Handle({ corner, frame, bounds, aspect }: FrameProps & { corner: CropCorner }) {
  const { c } = useTheme();
  const size = useDrag(frame, (start, x, y) => {
    'worklet';
    return resizeFrame(start, corner, x, y, bounds, aspect);
  });
  // Half the handle is taken off so that its middle lies on the corner. For 'br', with x 40 and
  // width 200, left is 40 + 200 - 14 = 226, and the middle is at 240.
  const placed = useAnimatedStyle(() => {
    const { x, y, width, height } = frame.get();
    return {
      left: x + (corner === 'tr' || corner === 'br' ? width : 0) - HANDLE / 2,
      top: y + (corner === 'bl' || corner === 'br' ? height : 0) - HANDLE / 2,
    };
  });
  return (
    <GestureDetector gesture={size} touchAction="none">
      <Animated.View
        {...movable((right, down) => {
          // Each key press is a whole step of its own, so it starts from the frame as it is now,
          // whereas a drag counts from where it began.
          frame.set(resizeFrame(frame.get(), corner, right * STEP, down * STEP, bounds, aspect));
        })}
        accessible
        role="group"
        accessibilityLabel={`Crop corner, ${NAMES[corner]}`}
        style={[styles.handle, placed]}
      >
        <View style={[styles.dot, { backgroundColor: c['ink.on'] }]} />
      </Animated.View>
    </GestureDetector>
  );
}

/** A drag that changes the frame. `next`, a worklet, gets the frame as it was and how far the finger has come since. */
function useDrag(frame: SharedValue<LayoutRect>, next: (start: LayoutRect, x: number, y: number) => LayoutRect) {
  // The frame as it was when the drag began. Translations are totals since then: if 10 and then 25
  // are reported, the frame should be 25 away. Adding each one to the current frame would put it
  // at 35.
  const start = useSharedValue(NOWHERE);
  return Gesture.Pan()
    .minDistance(0)
    .onStart(() => {
      'worklet';
      start.set(frame.get());
    })
    .onUpdate(({ translationX, translationY }) => {
      'worklet';
      frame.set(next(start.get(), translationX, translationY));
    });
}

/**
 * `media` and `still` let touches through, so neither the film nor the shades can take a drag from
 * the frame. `below` and `after` are pinned to the far edges, which is why their animated styles
 * give only a start and no size towards that edge.
 */
const styles = StyleSheet.create({
  whole: StyleSheet.absoluteFill,
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[4],
    paddingHorizontal: space.gutter,
    paddingVertical: space[7],
  },
  title: { flex: 1, minWidth: 0 },
  stage: { flex: 1, margin: space[9] },
  media: { position: 'absolute', pointerEvents: 'none' },
  still: { pointerEvents: 'none' },
  above: { position: 'absolute', left: 0, right: 0, top: 0 },
  below: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  before: { position: 'absolute', left: 0 },
  after: { position: 'absolute', right: 0 },
  frame: { position: 'absolute', borderWidth: 2 },
  handle: { position: 'absolute', width: HANDLE, height: HANDLE, alignItems: 'center', justifyContent: 'center' },
  dot: { width: 14, height: 14, borderRadius: 7 },
  foot: { flexDirection: 'row', gap: space[6], paddingHorizontal: space.gutter },
  button: { flex: 1 },
});
