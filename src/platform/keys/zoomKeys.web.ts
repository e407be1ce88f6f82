import type { KeyboardEvent } from 'react';
import type { ViewProps } from 'react-native';
import type { ZoomKeys } from './zoomKeys.types';

const STEPS = new Map<string, readonly [x: number, y: number]>([
  ['ArrowLeft', [-1, 0]],
  ['ArrowRight', [1, 0]],
  ['ArrowUp', [0, -1]],
  ['ArrowDown', [0, 1]],
]);

/** The arrow keys turn the pages until the photo is enlarged. Enter and the space bar count as a tap anyway. */
export const zoomKeys: ZoomKeys = ({ isZoomed, zoom, move }) => {
  function onKeyDown(event: KeyboardEvent) {
    const step = isZoomed ? STEPS.get(event.key) : undefined;
    if (step) {
      event.preventDefault();
      move(...step);
    } else if ((isZoomed ? '-' : '+=').includes(event.key)) zoom();
  }
  return { tabIndex: 0, 'aria-keyshortcuts': isZoomed ? '-' : 'Plus', onKeyDown } as ViewProps;
};
