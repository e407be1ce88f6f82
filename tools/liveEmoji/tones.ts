/*
 * Holds plain colour constants, each with three shades that run from light through base to deep,
 * so that whatever draws the surroundings takes them from one place.
 */
import type { Tone } from './brush';

// What lies around the faces, the same in all pictures.

export const LEAF: Tone = { light: '#D6F5B0', base: '#5CC46F', deep: '#1E7F57' };
export const GOLD: Tone = { light: '#FFF6CF', base: '#FFC83D', deep: '#E07A12' };
export const VIOLET: Tone = { light: '#D9CBFF', base: '#8B6CF0', deep: '#4C2FB0' };
export const BLOSSOM: Tone = { light: '#FFE6F0', base: '#FF8FB3', deep: '#D63F78' };
export const CLOUD: Tone = { light: '#FFFFFF', base: '#C9D2EA', deep: '#7C89B5' };
export const ROSE: Tone = { light: '#FFC2CF', base: '#F2476A', deep: '#A3123F' };
/**
 * Close to BLOSSOM but not the same: the bases differ only in blue, B0 against B3, and the light
 * and deep shades differ slightly too.
 */
export const PINK: Tone = { light: '#FFEAF1', base: '#FF8FB0', deep: '#DB3B6F' };
export const MINT: Tone = { light: '#D3FFEF', base: '#2FC79A', deep: '#0B7A66' };
export const SKY: Tone = { light: '#DFF5FF', base: '#5BB8F5', deep: '#1F6FC4' };
export const CREAM: Tone = { light: '#FFFFFF', base: '#FFE8C9', deep: '#E0A36C' };
