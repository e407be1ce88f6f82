/*
 * Joins many signs of movement into two messages: true at the first sign, false after 400 ms
 * without another. The listeners and the observer are shared by all followers, set up for the
 * first and removed with the last.
 */
import { createListeners } from '@/listeners';
import type { OnMoves } from './pageMoves.types';

/** How long after the last sign of a movement the page counts as still. A transition gives one at each end. */
const RESTS_MS = 400;
/**
 * Elements' scroll and load events don't bubble, so `follow` listens in the capture phase.
 */
const SIGNS = ['scroll', 'resize', 'transitionend', 'animationend', 'load'];
const CHANGES = { subtree: true, childList: true, characterData: true, attributeFilter: ['style', 'class'] };

const listeners = createListeners<[mayMove: boolean]>();
let followed = 0;
let resting: ReturnType<typeof setTimeout> | undefined;

function moved() {
  if (resting === undefined) listeners.tell(true);
  clearTimeout(resting);
  resting = setTimeout(() => {
    resting = undefined;
    listeners.tell(false);
  }, RESTS_MS);
}

let changes: MutationObserver | undefined;

function follow() {
  changes = new MutationObserver(moved);
  changes.observe(document, CHANGES);
  for (const sign of SIGNS) addEventListener(sign, moved, { capture: true, passive: true });
}

function leave() {
  changes?.disconnect();
  for (const sign of SIGNS) removeEventListener(sign, moved, { capture: true });
}

export const onMoves: OnMoves = (tell) => {
  if (followed++ === 0) follow();
  const release = listeners.add(tell);
  // `moved` tells nobody while a rest is pending, so a later follower would miss the start.
  tell(true);
  moved();
  return () => {
    release();
    tell(false);
    if (--followed === 0) leave();
  };
};
