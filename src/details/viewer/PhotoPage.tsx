import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { usePhoto } from '@/backend/media/usePhoto';
import type { ViewerItem } from '@/conversation/attach/viewerHandoff';
import { timing } from '@/design/motion/animations';
import { motion } from '@/design/tokens/motion';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { zoomKeys } from '@/platform/keys/zoomKeys';
import { closingDrag, pageTap } from './pageGestures';
import { PageState } from './PageState';
import { useViewerMedia } from './useViewerMedia';
import { clampPoint, clampScale, doubleTapTo, fromCentre, pinchTo, REST_ZOOM } from './zoomMaths';

/** How far a finger moves before it takes an enlarged photo along. */
const PAN_SLACK = 4;
/** A single tap waits this long for a second one. */
const DOUBLE_TAP_MS = 250;
/** How far from the first the second one may come down. */
const DOUBLE_TAP_SPREAD = 48;

export type PageProps = {
  item: ViewerItem;
  /** Its sender has taken it back. */
  isGone: boolean;
  width: number;
  height: number;
  /** How far the page is dragged up or down. */
  drop: SharedValue<number>;
  onClose: () => void;
  onTap: () => void;
};

type Props = PageProps & {
  /** While a photo is enlarged, a finger moves it and turns no page. */
  onZoom: (on: boolean) => void;
};

export function PhotoPage({ item, isGone, width, height, drop, onClose, onZoom, onTap }: Props) {
  const { st, url, loadFailed, retry } = useViewerMedia(item.path, isGone);
  const small = usePhoto('media', item.thumbPath); // the chat has loaded it already
  const [isLoaded, setLoaded] = useState(false);
  const shown = useSharedValue(0);
  const place = usePlace();
  const { gesture, keys } = useZoom(place, { width, height, drop, onClose, onZoom, onTap });

  function load() {
    setLoaded(true);
    shown.set(timing(1, motion.crossfade));
  }

  const { x, y, scale } = place;
  const placed = useAnimatedStyle(() => ({
    transform: [
      { translateX: x.get() },
      { translateY: y.get() + (scale.get() === 1 ? drop.get() : 0) },
      { scale: scale.get() },
    ],
  }));
  const fading = useAnimatedStyle(() => ({ opacity: shown.get() }));
  const photo = url && isLoaded ? ({ ...keys, role: 'img', 'aria-label': `Photo from ${item.who}` } as const) : null;
  // The view with the gestures and the focus stands still: fingers are told of from its corner, and a browser scrolls to
  // what gets the focus, wherever the photo lies.
  return (
    <GestureDetector gesture={gesture} touchAction="pan-x">
      <View {...photo} style={{ width, height }}>
        <Animated.View style={[StyleSheet.absoluteFill, placed]}>
          {item.thumbPath && !isGone && (
            <MovingPicture
              uri={small}
              cacheKey={`media/${item.thumbPath}`}
              fit="contain"
              style={StyleSheet.absoluteFill}
            />
          )}
          {url && (
            <Animated.View style={[StyleSheet.absoluteFill, fading]}>
              <MovingPicture
                uri={url}
                cacheKey={`media/${item.path}`}
                fit="contain"
                onLoad={load}
                onError={loadFailed}
                style={StyleSheet.absoluteFill}
              />
            </Animated.View>
          )}
          {!(url && isLoaded) && <PageState st={st} kind="photo" onRetry={retry} />}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

/** Where a photo lies on its page, and where it lay when the fingers came down. */
function usePlace() {
  const [scale, startScale] = [useSharedValue(1), useSharedValue(1)];
  const [x, startX, focusX] = [useSharedValue(0), useSharedValue(0), useSharedValue(0)];
  const [y, startY, focusY] = [useSharedValue(0), useSharedValue(0), useSharedValue(0)];
  return { scale, startScale, x, startX, focusX, y, startY, focusY };
}

type Zoom = Omit<Props, 'item' | 'isGone'>;

function useZoom(place: ReturnType<typeof usePlace>, { width, height, drop, onClose, onZoom, onTap }: Zoom) {
  const { scale, startScale, x, startX, focusX, y, startY, focusY } = place;
  const [isZoomed, setZoomed] = useState(false);
  const told = useSharedValue(false);

  function zoom(on: boolean) {
    setZoomed(on);
    onZoom(on);
  }
  function tell(on: boolean) {
    'worklet';
    if (told.get() === on) return;
    told.set(on);
    scheduleOnRN(zoom, on);
  }
  function move(t: { x: number; y: number }) {
    'worklet';
    x.set(t.x);
    y.set(t.y);
  }
  function animate(to: number, t: { x: number; y: number }) {
    'worklet';
    scale.set(withTiming(to));
    x.set(withTiming(t.x));
    y.set(withTiming(t.y));
  }
  function start() {
    'worklet';
    startX.set(x.get());
    startY.set(y.get());
  }

  const pinch = Gesture.Pinch()
    .onStart(({ focalX, focalY }) => {
      start();
      startScale.set(scale.get());
      const focus = fromCentre(focalX, focalY, width, height);
      focusX.set(focus.x);
      focusY.set(focus.y);
    })
    .onUpdate((fingers) => {
      const s = clampScale(startScale.get() * fingers.scale);
      const [from, t] = [
        { x: focusX.get(), y: focusY.get() },
        { x: startX.get(), y: startY.get() },
      ];
      const to = fromCentre(fingers.focalX, fingers.focalY, width, height);
      move(clampPoint(pinchTo(from, to, startScale.get(), t, s), width, height, s));
      scale.set(s);
    })
    .onEnd(() => {
      const isOut = scale.get() > REST_ZOOM;
      if (!isOut) animate(1, { x: 0, y: 0 });
      tell(isOut);
    });
  const pan = Gesture.Pan()
    .maxPointers(1)
    .minDistance(PAN_SLACK) // a browser would wait for the closing drag's own distances, whose place this one takes
    .onStart(start)
    .onUpdate(({ translationX, translationY }) =>
      move(clampPoint({ x: startX.get() + translationX, y: startY.get() + translationY }, width, height, scale.get())),
    );
  const twice = Gesture.Tap()
    .numberOfTaps(2)
    .maxDelay(DOUBLE_TAP_MS)
    .maxDistance(DOUBLE_TAP_SPREAD)
    .onEnd((tap, isDone) => {
      if (!isDone) return;
      const at = fromCentre(tap.x, tap.y, width, height);
      const target = doubleTapTo(at, scale.get(), { x: x.get(), y: y.get() }, width, height);
      animate(target.scale, target.t);
      tell(target.scale > 1);
    });
  const drag = isZoomed ? pan : closingDrag(drop, 12, onClose);
  const gesture = Gesture.Race(Gesture.Simultaneous(pinch, drag), Gesture.Exclusive(twice, pageTap(onTap)));

  const keys = zoomKeys({
    isZoomed,
    zoom() {
      const middle = { x: 0, y: 0 };
      const target = doubleTapTo(middle, scale.get(), { x: x.get(), y: y.get() }, width, height);
      animate(target.scale, target.t);
      tell(target.scale > 1);
    },
    /** What lies to that side comes into sight. */
    move(right, down) {
      const to = { x: x.get() - (right * width) / 4, y: y.get() - (down * height) / 4 };
      animate(scale.get(), clampPoint(to, width, height, scale.get()));
    },
  });
  return { gesture, keys };
}
