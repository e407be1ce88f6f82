import type { ReactNode } from 'react';
import type { SharedValue } from 'react-native-reanimated';

/** By their names in the shader. Vectors and colours are lists of 2 to 4 numbers. */
export type Uniforms = Record<string, number | number[]>;

export type StillShaderProps = {
  /** In the shading language of Skia. It is compiled once, when something first draws with it. */
  source: string;
  uniforms: Uniforms;
  /** In dp, both above 0. */
  width: number;
  height: number;
  /** Shows until the shader can be drawn, and for good where it can't. */
  otherwise?: ReactNode;
};

/** It fills its parent. */
export type MovingShaderProps = {
  source: string;
  /** Each change draws a new picture. */
  uniforms: SharedValue<Uniforms>;
  otherwise?: ReactNode;
};

/** Whether a shader can be drawn. A browser has to fetch the drawing engine first. */
export type ShaderState = 'loading' | 'ready' | 'absent';
