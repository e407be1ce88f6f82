/*
 * Simulates a phone's bars and its on-screen keyboard in a browser page. Focus events lead to
 * move, which animates one shared progress from 0 to 1 and tells those who follow. The same
 * progress lifts the grey keyboard and drives the paddings handed to drawKeyboard, so they move
 * together. Followers hear when a movement begins, height listeners only once the keyboard is up.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { makeMutable, useAnimatedStyle, useDerivedValue, useSharedValue } from 'react-native-reanimated';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { timing } from '@/design/motion/animations';
import { onLaidOut } from '@/design/motion/onLaidOut';
import type { KeyboardPaddingProps, KeyboardScrollViewProps } from '@/platform/keys/keyboard.types';
import { drawKeyboard, type DrawnKeyboard } from '@/platform/keys/keyboard.web';

const INSETS = { top: 24, right: 0, bottom: 48, left: 0 };
const KEYS = 300;
/** It counts the bar that it stands on, as a phone does. */
const HEIGHT = KEYS + INSETS.bottom;
const MS = 250;

type Props = {
  children: ReactNode;
  /** Puts the focus into the first field. */
  typing?: boolean;
};

/** A screen between a phone's bars, with a keyboard that comes up while a field has the focus. */
export function OnPhone({ children, typing = false }: Props) {
  // The initialiser runs once, before the children are drawn, so the drawn keyboard is registered
  // by the time they ask for it.
  const [keyboard] = useState(createKeyboard);
  useEffect(() => keyboard.start(), [keyboard]);
  useEffect(() => {
    if (typing) document.querySelector<HTMLElement>('input, textarea')?.focus();
  }, [typing]);
  // At progress 0 the keys are pushed down by their full 300, at 0.5 by 150, and at 1 they rest on
  // the bottom bar.
  const risen = useAnimatedStyle(() => ({ transform: [{ translateY: KEYS * (1 - keyboard.progress.value) }] }));
  return (
    <SafeAreaInsetsContext value={INSETS}>
      {children}
      <View aria-hidden style={styles.over}>
        <Animated.View style={[styles.keys, risen]} />
        <View style={styles.bar} />
      </View>
    </SafeAreaInsetsContext>
  );
}

function createKeyboard() {
  const progress = makeMutable(0);
  const followers = new Set<(isShown: boolean) => void>();
  const heights = new Set<(height: number) => void>();
  let isWanted = false;
  let isShown = false;
  let arriving: ReturnType<typeof setTimeout> | undefined;

  function move(isUp: boolean) {
    if (isUp === isWanted) return;
    isWanted = isUp;
    for (const tell of followers) tell(isUp);
    progress.value = timing(isUp ? 1 : 0, MS);
    // A turn midway drops the pending arrival: if the focus leaves after 100 ms, isShown never
    // becomes true and no height is told.
    clearTimeout(arriving);
    arriving = setTimeout(() => {
      isShown = isUp;
      progress.value = isUp ? 1 : 0; // a busy page may be behind
      if (isUp) for (const tell of heights) tell(HEIGHT);
    }, MS);
  }
  const isField = (element: Element | null) => element?.matches('input:not([type=range]), textarea') ?? false;
  // Between focusout and focusin no field is active. Looking one task later sees where the focus
  // ended up, and move ignores a state it already has.
  const look = () => setTimeout(() => move(isField(document.activeElement))); // the focus may only go to another field

  const drawn: DrawnKeyboard = {
    isShown: () => isShown,
    comesWithin: 600,
    follow: (listener) => heldIn(followers, listener),
    onHeight: (listener) => heldIn(heights, listener),
    // With a clearance of 48 this grows from 0 to 300, as HEIGHT is 348.
    useRoom: (clearance) => useDerivedValue(() => Math.max(0, HEIGHT - clearance) * progress.value),
    Padding: ({ clearance, enabled, style, ...props }: KeyboardPaddingProps) => {
      const screen = useWindowDimensions().height;
      // The lower edge of the view within its parent. On a screen of 844, an edge at 844 without
      // clearance is padded by 348, one at 600 by 104, and one at 400 not at all.
      const end = useSharedValue(0);
      // It stands in place of the style's own, with or without a keyboard.
      const padding = useAnimatedStyle(() =>
        enabled ? { paddingBottom: Math.max(0, end.value - screen + HEIGHT - clearance) * progress.value } : {},
      );
      return (
        <Animated.View
          {...props}
          onLayout={onLaidOut(({ y, height }) => end.set(y + height))}
          style={[style, padding]}
        />
      );
    },
    Scroll: ({ gap, children, ...props }: KeyboardScrollViewProps) => {
      const foot = useRef<View>(null);
      const [room, setRoom] = useState(0);
      useEffect(() => {
        // Room is made only after the keyboard has arrived, but given back as soon as it starts to
        // leave.
        const releases = [heldIn(heights, setRoom), heldIn(followers, (isUp) => isUp || setRoom(0))];
        return () => releases.forEach((release) => release());
      }, []);
      // Runs after the foot has taken its new height. Before that, the content could be too short
      // to scroll far enough.
      useEffect(() => {
        // In a browser a view is an element: the scroll view's content, and around it what scrolls.
        const view = (foot.current as unknown as HTMLElement | null)?.parentElement?.parentElement;
        const field = document.activeElement;
        if (room === 0 || !view?.contains(field)) return;
        // How far the field and its gap reach below the keyboard's top edge: a bottom at 700 with
        // a gap of 10 and 844 − 348 = 496 in sight gives 214.
        const hidden = (field?.getBoundingClientRect().bottom ?? 0) + gap - (innerHeight - room);
        if (hidden > 0) view.scrollTop += hidden;
      }, [room, gap]);
      return (
        <ScrollView {...props}>
          {children}
          <View ref={foot} style={{ height: room }} />
        </ScrollView>
      );
    },
  };
  drawKeyboard(drawn); // before anything in it asks

  return {
    progress,
    start() {
      look();
      document.addEventListener('focusin', look);
      document.addEventListener('focusout', look);
      return () => {
        document.removeEventListener('focusin', look);
        document.removeEventListener('focusout', look);
        // Otherwise a pending arrival would still tell its listeners after the release.
        clearTimeout(arriving);
        drawKeyboard(null);
      };
    },
  };
}

function heldIn<T>(all: Set<T>, one: T) {
  all.add(one);
  return () => void all.delete(one);
}

const styles = StyleSheet.create({
  over: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  keys: { position: 'absolute', left: 0, right: 0, bottom: INSETS.bottom, height: KEYS, backgroundColor: '#8a8f98' },
  bar: { position: 'absolute', left: 0, right: 0, bottom: 0, height: INSETS.bottom, backgroundColor: '#0006' },
});
