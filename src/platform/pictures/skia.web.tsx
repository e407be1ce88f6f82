/*
 * Draws shaders on a page once the drawing engine has been fetched. Both components read the
 * engine's state through `useShaderState`, which asks for the engine on mount, and show
 * `otherwise` until it is ready. A still picture is drawn again when its inputs change. A moving
 * one stays open for as long as its source does and gets new uniforms through a ref, without a
 * render.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAnimatedReaction } from 'react-native-reanimated';
import { useStore } from '@/store';
import { engine, loadEngine } from '../browser/drawingEngine';
import { type MovingPicture, openMoving } from '../browser/movingPicture';
import { drawStill } from '../browser/stillPictures';
import type { MovingShaderProps, ShaderState, StillShaderProps } from './skia.types';

/** What draws one shader draws all. */
export function useShaderState(_source: string): ShaderState {
  useEffect(() => void loadEngine(), []);
  return useStore(engine);
}

export function StillShader({ source, uniforms, width, height, otherwise }: StillShaderProps) {
  const isReady = useShaderState(source) === 'ready';
  const canvas = useRef<HTMLCanvasElement>(null);
  // The uniforms are compared as text, so a new object with equal values doesn't draw again.
  useLayoutEffect(() => {
    if (isReady && canvas.current) return drawStill(canvas.current, { source, uniforms, width, height });
  }, [isReady, source, JSON.stringify(uniforms), width, height]);
  if (!isReady) return otherwise;
  return <canvas ref={canvas} style={{ position: 'absolute', left: 0, top: 0, width, height }} />;
}

export function MovingShader({ source, uniforms, otherwise }: MovingShaderProps) {
  const isReady = useShaderState(source) === 'ready';
  const box = useRef<View>(null);
  const picture = useRef<MovingPicture>(null);
  const [isMissing, setMissing] = useState(true);
  useEffect(() => {
    if (!isReady || !box.current) return;
    const opened = openMoving(box.current as unknown as HTMLElement, source, setMissing);
    // While the engine loads, the reaction below finds no picture and its values go nowhere, so
    // the present ones are drawn here.
    opened.draw(uniforms.get());
    picture.current = opened;
    return () => {
      picture.current = null;
      opened.close();
    };
  }, [isReady, source, uniforms]);
  useAnimatedReaction(
    () => uniforms.get(),
    (now) => picture.current?.draw(now),
  );
  return (
    <>
      <View ref={box} style={[StyleSheet.absoluteFill, { pointerEvents: 'none' }]} />
      {(isMissing || !isReady) && otherwise}
    </>
  );
}
