import type { Uniforms } from '../skia.types';
import { type Engine, openDrawing } from './drawingEngine';

/** Of the 16 drawing contexts of a page; the others are for pictures that stand still and for maps or games. */
const MOST = 12;
let taken = 0;
const waiting = new Set<() => void>();

export type MovingPicture = { draw(uniforms: Uniforms): void; close(): void };

/**
 * Keeps a canvas that fills the box, as long as the box can be seen and the page has a context to spare, and tells
 * whether it has one. Copying each frame from a shared canvas would hold up the script on machines without a GPU.
 */
export function openMoving(kit: Engine, box: HTMLElement, source: string, tell: (isShown: boolean) => void) {
  let held: ReturnType<typeof take> = null;
  let latest: Uniforms | null = null;

  function take() {
    if (taken >= MOST) return null;
    const canvas = document.createElement('canvas');
    const drawing = openDrawing(kit, canvas);
    if (!drawing) return null;
    taken++;
    canvas.style.cssText = 'position: absolute; inset: 0; width: 100%; height: 100%';
    canvas.addEventListener('webglcontextlost', renew);
    box.append(canvas);
    return { canvas, drawing };
  }

  function giveBack() {
    waiting.delete(fit);
    if (!held) return;
    held.canvas.removeEventListener('webglcontextlost', renew);
    held.canvas.remove();
    held.drawing.close();
    held = null;
    taken--;
    const [next] = waiting;
    next?.();
  }

  function renew() {
    giveBack();
    fit();
  }

  function fit() {
    if (box.clientWidth === 0 || box.clientHeight === 0) return giveBack(); // as on a screen below another one
    held ??= take();
    if (held) waiting.delete(fit);
    else waiting.add(fit);
    tell(held !== null);
    paint();
  }

  function paint() {
    const density = window.devicePixelRatio;
    const [width, height] = [box.clientWidth, box.clientHeight].map((side) => Math.ceil(side * density));
    if (latest && width && height) held?.drawing.paint(source, latest, width, height, density);
  }

  const observer = new ResizeObserver(fit);
  observer.observe(box);
  return {
    draw(uniforms: Uniforms) {
      latest = uniforms;
      if (held) paint();
    },
    close() {
      observer.disconnect();
      giveBack();
    },
  } satisfies MovingPicture;
}
