import type { ViewProps } from 'react-native';

/**
 * For a photo that a double tap enlarges and a finger then moves, by steps of -1, 0 and 1. Keys do the same, and screen
 * readers offer it.
 */
export type ZoomKeys = (photo: { isZoomed: boolean; zoom(): void; move(x: number, y: number): void }) => ViewProps;
