import type { AnimationItem, LottiePlayer } from 'lottie-web';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createStore, useStore } from '@/store';
import type { VectorAnimationProps } from './vectorAnimation.types';

const engine = createStore<LottiePlayer | null>(null);

/** Comes with the first animation. This form of it runs no scripts that a file may hold. */
async function loadEngine() {
  const { default: player } = await import('lottie-web/build/player/lottie_light');
  engine.set(player);
}

export function VectorAnimation({ animation, loop, replay, otherwise }: VectorAnimationProps) {
  const player = useStore(engine);
  const box = useRef<View>(null);
  const shown = useRef<AnimationItem>(null);
  const [drawn, setDrawn] = useState<object | null>(null);
  useEffect(() => {
    if (!player) loadEngine().catch(() => {}); // without a connection; the next one asks again
  }, [player]);
  useLayoutEffect(() => {
    if (!player) return;
    const item = player.loadAnimation({
      container: box.current as unknown as Element,
      renderer: 'svg',
      loop,
      animationData: structuredClone(animation), // it writes into what it plays
    });
    shown.current = item;
    const refuse = () => {
      item.pause();
      setDrawn(null);
    };
    item.addEventListener('error', refuse);
    setDrawn(item.isPaused ? null : animation); // one that makes no sense has failed by now, and doesn't play
    return () => {
      shown.current = null;
      item.destroy();
    };
  }, [player, animation, loop]);
  useEffect(() => {
    if (replay > 0) shown.current?.goToAndPlay(0);
  }, [replay]);
  return (
    <>
      <View ref={box} style={StyleSheet.absoluteFill} />
      {drawn !== animation && otherwise}
    </>
  );
}
