/*
 * Draws shaders on a page, still ones into a canvas and moving ones into a box, and shows the
 * caller's substitute while that can't be done. The first component to mount starts loading the
 * engine, which all of them read from one store.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAnimatedReaction } from 'react-native-reanimated';
import { useStore } from '@/store';
import { type Engine, effectOf, engine, loadEngine } from './browser/drawingEngine';
import { type MovingPicture, openMoving } from './browser/movingPicture';
import { drawStill } from './browser/stillPictures';
import type { MovingShaderProps, ShaderState, StillShaderProps } from './skia.types';

export function useShaderState(source: string): ShaderState {
  const kit = useStore(engine);
  useEffect(() => void loadEngine(), []);
  // Null means still loading; any other empty value means there will be no engine.
  if (kit === null) return 'loading';
  return kit && effectOf(kit, source) ? 'ready' : 'absent';
}

/** The engine, once it can draw the shader. */
function useEngineFor(source: string): Engine | null {
  const kit = useStore(engine);
  return useShaderState(source) === 'ready' ? kit || null : null;
}

export function StillShader({ source, uniforms, width, height, otherwise }: StillShaderProps) {
  const kit = useEngineFor(source);
  const canvas = useRef<HTMLCanvasElement>(null);
  useLayoutEffect(() => {
    // What drawStill returns becomes the effect's cleanup. A layout effect draws before the
    // browser paints, so no blank canvas flashes up.
    if (kit && canvas.current) return drawStill(kit, canvas.current, { source, uniforms, width, height });
  }, [kit, source, JSON.stringify(uniforms), width, height]);
  if (!kit) return otherwise;
  return <canvas ref={canvas} style={{ position: 'absolute', left: 0, top: 0, width, height }} />;
}

export function MovingShader({ source, uniforms, otherwise }: MovingShaderProps) {
  const kit = useEngineFor(source);
  const box = useRef<View>(null);
  const picture = useRef<MovingPicture>(null);
  // The substitute stays until the opened picture reports through this setter.
  const [isMissing, setMissing] = useState(true);
  useEffect(() => {
    if (!kit || !box.current) return;
    const opened = openMoving(kit, box.current as unknown as HTMLElement, source, setMissing);
    // The reaction below skips values that come while no picture is open, so the current ones are
    // drawn here.
    opened.draw(uniforms.get());
    picture.current = opened;
    return () => {
      // Cleared first, so that the reaction can't draw on a closed picture.
      picture.current = null;
      opened.close();
    };
  }, [kit, source, uniforms]);
  useAnimatedReaction(
    () => uniforms.get(),
    (now) => picture.current?.draw(now),
  );
  return (
    <>
      <View ref={box} style={[StyleSheet.absoluteFill, { pointerEvents: 'none' }]} />
      {(isMissing || !kit) && otherwise}
    </>
  );
}
