import type { ViewProps } from 'react-native';

/**
 * Lets keys and screen readers enlarge a photo and move it, as a double tap and a finger do. `move` takes steps of -1,
 * 0 and 1.
 */
export type ZoomKeys = (photo: { isZoomed: boolean; zoom(): void; move(x: number, y: number): void }) => ViewProps;
