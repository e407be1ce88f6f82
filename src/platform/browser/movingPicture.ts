import type { Uniforms } from '../pictures/skia.types';
import { type Drawing, openDrawing } from './drawingEngine';

/** How many of a page's 16 drawing contexts moving pictures may take. Still ones, maps and games need the others. */
const MOST = 12;

/** A canvas that nobody needs waits this long for the next box, in ms. */
const KEPT = 2000;

type Sheet = { canvas: HTMLCanvasElement; drawing: Drawing };
let used = 0;

/** Opening a context takes longer than a frame, and a list that scrolls needs one with every row. */
let spare: Sheet[] = [];
let tidying: ReturnType<typeof setTimeout>;

/** Boxes in sight that got no canvas. */
const waiting = new Set<() => void>();

/** The ground of a page may take one canvas more: without a ground, the glass above it shows what isn't there. */
function take(isGround: boolean): Sheet | null {
  if (used >= MOST + (isGround ? 1 : 0)) return null;
  let sheet = spare.pop() ?? null;
  while (sheet?.drawing.isLost()) {
    sheet.drawing.close();
    sheet = spare.pop() ?? null;
  }
  sheet ??= openSheet();
  if (sheet) used++;
  return sheet;
}

function openSheet(): Sheet | null {
  const canvas = document.createElement('canvas');
  canvas.style.cssText = 'position: absolute; inset: 0; width: 100%; height: 100%';
  const drawing = openDrawing(canvas);
  return drawing && { canvas, drawing };
}

function giveBack(sheet: Sheet) {
  sheet.canvas.remove();
  used--;
  if (sheet.drawing.isLost()) sheet.drawing.close();
  else spare.push(sheet);
  clearTimeout(tidying);
  tidying = setTimeout(() => {
    for (const { drawing } of spare) drawing.close();
    spare = [];
  }, KEPT);
  for (const fit of Array.from(waiting)) if (used < MOST) fit();
}

export type MovingPicture = { draw(uniforms: Uniforms): void; close(): void };

/**
 * Keeps a canvas that fills the box, as long as the box is in sight and the page has a context to spare, and tells
 * when there is none for it. Copying each frame from a shared canvas would hold up the script on machines without a GPU.
 */
export function openMoving(box: HTMLElement, source: string, tell: (isMissing: boolean) => void) {
  let held: Sheet | null = null;
  let latest: Uniforms | null = null;
  let isNear = false;
  let [width, height] = [0, 0];

  function release() {
    waiting.delete(fit);
    if (!held) return;
    const sheet = held;
    held = null;
    sheet.canvas.removeEventListener('webglcontextlost', renew);
    giveBack(sheet);
  }

  /** A browser may take a context away, as when the machine slept. */
  function renew() {
    release();
    fit();
  }

  function fit() {
    [width, height] = [box.clientWidth, box.clientHeight];
    const isSeen = isNear && width > 0 && height > 0;
    if (!isSeen) release();
    else if (!held) {
      held = take(width * height > (innerWidth * innerHeight) / 2);
      held?.canvas.addEventListener('webglcontextlost', renew);
      if (held) box.append(held.canvas);
    }
    if (isSeen && !held) waiting.add(fit);
    else waiting.delete(fit);
    tell(isSeen && !held);
    paint();
  }

  function paint() {
    if (!held || !latest) return;
    const density = window.devicePixelRatio;
    held.drawing.paint(source, latest, Math.ceil(width * density), Math.ceil(height * density), density);
  }

  const sizes = new ResizeObserver(fit);
  const sight = new IntersectionObserver(
    (entries) => {
      isNear = entries.at(-1)?.isIntersecting ?? false;
      fit();
    },
    { scrollMargin: '40px' }, // a canvas is there before the row is
  );
  sizes.observe(box);
  sight.observe(box);
  return {
    draw(uniforms: Uniforms) {
      latest = uniforms;
      paint();
    },
    close() {
      sizes.disconnect();
      sight.disconnect();
      release();
    },
  } satisfies MovingPicture;
}
