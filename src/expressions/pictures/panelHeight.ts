import { keyboard } from '@/platform/keys/keyboard';
import { createStore } from '@/store';
import { within } from '@/within';
import { EXPRESSION } from '../expressionSizes';

const { panelHeight: first, panelMin, panelMax } = EXPRESSION;

/** How high every panel is, without what stays free below: as the last keyboard was, whose place it takes. */
export const panelHeight = createStore<number>(first);

/** Takes over the height of each keyboard that shows, which counts the system bar beneath it. Answers the release. */
export const followPanelHeight = (bar: number): (() => void) =>
  keyboard.onHeight((height) => {
    if (height > 0) panelHeight.set(within(height - bar, panelMin, panelMax));
  });
