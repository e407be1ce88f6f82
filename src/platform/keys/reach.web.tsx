import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ReachProps } from './reach.types';
import { followChoiceKeys } from '../browser/choiceKeys';
import { namePage } from '../browser/pageTitle';
import { screenReader } from './screenReader';

const FIELDS = 'input:not([disabled]), textarea:not([disabled])';
/** Whatever the Tab key stops at. */
const STOPS = `a[href], button:not([disabled]), [tabindex="0"], ${FIELDS}`;

/**
 * Lets only what is in front be reached, by keys too. When it opens, the focus goes to its title, also when that comes
 * late; when it is uncovered, the focus goes back to where it was; and when the focused control vanishes, to what took
 * its place.
 */
export function Reach({ isInFront, name, children }: ReachProps) {
  const view = useRef<View>(null);
  const left = useRef<Place | null>(null);
  useLayoutEffect(() => {
    const element = view.current as unknown as HTMLElement;
    element.inert = !isInFront;
    if (name) element.dataset.name = name;
    return isInFront ? followFocus(element, left) : undefined;
  }, [isInFront, name]);
  return (
    <View ref={view} style={styles.fill}>
      {children}
    </View>
  );
}

/** Where the focus is, or was when it got lost. */
type Place = {
  element: HTMLElement;
  name: string | null;
  /** The text on the control, which may differ from its spoken name. */
  words: string | null;
  /** The views around the control, the nearest first. */
  around: HTMLElement[];
  x: number;
  y: number;
  byKeys: boolean;
};

/** The parts that are in front, each with what looks again where the focus should be. */
const fronts = new Map<HTMLElement, () => void>();

/** A screen with screens of its own leaves the focus to the one in front: it can't tell a new one from a lost control. */
const holdsAnother = (front: HTMLElement) =>
  [...fronts.keys()].some((other) => other !== front && front.contains(other));

function followFocus(front: HTMLElement, left: { current: Place | null }): () => void {
  let isNew = left.current === null;
  let isLeaving = false;

  function note({ target }: FocusEvent) {
    if (!(target instanceof HTMLElement)) return;
    left.current = placeOf(target, front);
    isNew = false;
  }

  /** Notes a pressed control, for not all take the focus. What it opens leads back to it, or to the field in use. */
  function press({ target }: MouseEvent) {
    const stop = target instanceof Element && target.closest<HTMLElement>(STOPS);
    if (stop && !document.activeElement?.matches(FIELDS)) left.current = placeOf(stop, front);
  }

  /** Somebody who leaves a control that is still there means it, also when their press changes the screen. */
  function forget({ target }: FocusEvent) {
    isLeaving = true;
    setTimeout(() => {
      isLeaving = false;
      const place = left.current;
      if (isNowhere() && place?.element === target && canTake(place.element)) left.current = null;
      else settle();
    });
  }

  function settle() {
    if (isLeaving || !isNowhere() || isCovered(front) || holdsAnother(front)) return;
    const next = left.current && successorOf(left.current, front);
    if (next) {
      next.focus({ preventScroll: true });
      if (left.current?.byKeys) setTimeout(showFocus, RESTS_MS, next);
    } else if (isNew || left.current) beginAt(titleOf(front));
  }

  const changes = new MutationObserver(() => {
    settle();
    namePage();
  });
  changes.observe(front, { childList: true, characterData: true, subtree: true });
  changes.observe(document.body, { childList: true }); // windows come and go there
  front.addEventListener('focusin', note);
  front.addEventListener('focusout', forget);
  front.addEventListener('click', press, true);
  // The library gives the focus to the first thing in a window, unless something there has it already.
  if (front.closest('[aria-modal]') && !front.contains(document.activeElement)) beginAt(titleOf(front));
  namePage();
  fronts.set(front, settle);
  const endChoices = followChoiceKeys();
  const opened = requestAnimationFrame(settle); // a field that takes the focus by itself has it by then
  return () => {
    cancelAnimationFrame(opened);
    fronts.delete(front);
    setTimeout(() => fronts.forEach((look) => look())); // once a window that fades has left the page
    changes.disconnect();
    endChoices();
    front.removeEventListener('focusin', note);
    front.removeEventListener('focusout', forget);
    front.removeEventListener('click', press, true);
  };
}

/** By then, what a press has moved stands still again. */
const RESTS_MS = 400;

/** Whoever goes on by keys sees where they are, also when what vanished or came has moved it. */
function showFocus(element: HTMLElement) {
  if (element === document.activeElement) element.scrollIntoView({ block: 'nearest' });
}

/** The title without a frame that the focus was led to. Only the last one, for it holds on to its closed screen. */
let unframed: HTMLElement | null = null;

function frame() {
  if (unframed) unframed.style.outline = '';
  unframed = null;
}

/** Leads the focus to a title. A button gets its frame with the next key only: nobody pressed one to come there. */
function beginAt(title: View | null) {
  const button = title as unknown as HTMLElement | null;
  if (button && button.tabIndex >= 0) {
    frame();
    unframed = button;
    button.style.outline = 'none';
    document.addEventListener('keydown', frame, { once: true, capture: true });
  }
  screenReader.moveTo(title);
}

function isNowhere(): boolean {
  const at = document.activeElement;
  return !at || at === document.body || at.closest('[inert]') !== null;
}

function isCovered(front: HTMLElement): boolean {
  const over = [...document.querySelectorAll('[aria-modal]')].at(-1);
  return !front.isConnected || front.closest('[inert]') !== null || (over !== undefined && !over.contains(front));
}

const canTake = (element: HTMLElement) =>
  element.isConnected && element.checkVisibility() && !element.matches(':disabled') && !element.closest('[inert]');

/** The first title, or the button that it stands in. */
function titleOf(front: Element) {
  const title = [...front.querySelectorAll<HTMLElement>('h1')].find((one) => nameOf(one) && canTake(one));
  return (title?.closest('button:not(:disabled), [role="button"]') ?? title ?? null) as unknown as View | null;
}

function placeOf(element: HTMLElement, front: HTMLElement): Place {
  const around: HTMLElement[] = [];
  for (let at = element.parentElement; at && at !== front; at = at.parentElement) around.push(at);
  const { x, y } = element.getBoundingClientRect();
  const byKeys = element.matches(':focus-visible');
  const [name, words] = [nameOf(element), element.textContent];
  return { element, name, words, around: [...around, front], x, y, byKeys };
}

const nameOf = (element: HTMLElement) => element.ariaLabel ?? element.textContent;

const isBefore = (one: Element, other: Element) =>
  (other.compareDocumentPosition(one) & Node.DOCUMENT_POSITION_PRECEDING) !== 0;

/** Whether a control closes the screen or goes back: it stands before the title. The next Enter isn't meant for it. */
function leadsOut(stop: HTMLElement, front: HTMLElement): boolean {
  const title = titleOf(front) as unknown as Element | null;
  return title !== null && isBefore(stop, title);
}

/** What stands farther away (px) didn't take the place: another screen shows there, which begins at its title. */
const FAR = 300;

/**
 * Where the focus belongs after a change: to the control itself, also when it was drawn anew, or to the stop nearest to
 * where it was in the smallest part of the screen that is left.
 */
function successorOf(
  { element, name, words, around, x, y, byKeys }: Place,
  front: HTMLElement,
): HTMLElement | undefined {
  if (canTake(element)) return element;
  if (element.matches('h1')) return undefined; // another title stands there, or will
  const board = element.closest<HTMLElement>('[data-board]');
  if (board && canTake(board)) return board; // on a game's board it is the others' turn, and then the user's again
  const stops = [...front.querySelectorAll<HTMLElement>(STOPS)].filter(
    (stop) => canTake(stop) && (byKeys || !stop.matches(FIELDS)), // a finger didn't ask for the keyboard
  );
  const same = name ? stops.filter((stop) => nameOf(stop) === name) : [];
  if (same.length === 1) return same[0];
  const renamed = words ? stops.filter((stop) => stop.textContent === words) : []; // as when a switch has been pressed
  if (renamed.length === 1) return renamed[0];
  function distance(stop: HTMLElement) {
    const box = stop.getBoundingClientRect();
    return Math.hypot(box.x - x, box.y - y);
  }
  for (const part of around.filter((part) => front.contains(part))) {
    const left = stops.filter((stop) => part.contains(stop));
    // A control that can't be pressed for now waits for something that stands before it, such as a field.
    const before = left.filter((stop) => element.isConnected && isBefore(stop, element));
    const near = (before.length > 0 ? before : left).map((stop) => ({ stop, far: distance(stop) }));
    if (near.length === 0) continue;
    const { stop, far } = near.reduce((a, b) => (b.far < a.far ? b : a));
    return far < FAR && !leadsOut(stop, front) ? stop : undefined;
  }
  return undefined;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
