import type { Uniforms } from '../pictures/skia.types';
import { type Drawing, engine, openDrawing } from './drawingEngine';

type StillPicture = { source: string; uniforms: Uniforms; width: number; height: number };

/** All pictures that stand still are drawn here and copied, so that together they take one drawing context. */
let sheet: { page: OffscreenCanvas; drawing: Drawing } | null = null;

/** What canvases show now. Many are alike, as cards of one size in a list are, and copying is cheaper than drawing. */
const shown = new Map<string, HTMLCanvasElement>();

/** Draws the picture at once. Answers the release. */
export function drawStill(canvas: HTMLCanvasElement, picture: StillPicture): () => void {
  const { source, uniforms, width, height } = picture;
  const density = window.devicePixelRatio;
  canvas.width = Math.ceil(width * density);
  canvas.height = Math.ceil(height * density);
  const key = JSON.stringify([density, picture]);
  let original: HTMLCanvasElement | OffscreenCanvas | undefined = shown.get(key);
  if (!original) {
    sheet = workingSheet();
    if (!sheet) {
      engine.set('absent'); // the browser draws no more for this page; everything takes its other look
      return () => {};
    }
    sheet.drawing.paint(source, uniforms, canvas.width, canvas.height, density);
    original = sheet.page;
  }
  canvas.getContext('2d')?.drawImage(original, 0, 0);
  shown.set(key, canvas);
  return () => {
    if (shown.get(key) === canvas) shown.delete(key);
  };
}

/** A browser may take a context away, as when the machine slept. */
function workingSheet(): typeof sheet {
  if (sheet && !sheet.drawing.isLost()) return sheet;
  sheet?.drawing.close();
  const page = new OffscreenCanvas(1, 1);
  const drawing = openDrawing(page);
  return drawing && { page, drawing };
}
