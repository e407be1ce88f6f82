/*
 * Draws the lines in two layout effects on one canvas: the first strokes their shape, the second
 * lays the gradient over it. They have to stay in this order, and the second needs every
 * dependency of the first, since a fresh stroke is plain black. When the colours alone change,
 * only the second runs.
 */
import { useLayoutEffect, useRef } from 'react';
import type { GradientLinesProps } from './gradientLines.types';

/** A plain canvas, which needs no drawing engine. */
export function GradientLines({ outlines, origins, width, height, lineWidth, colours }: GradientLinesProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  // Taken apart so that the effect compares two strings. A new array with the same colours then
  // repaints nothing.
  const [from, to] = colours;
  useLayoutEffect(() => {
    const sheet = canvas.current?.getContext('2d');
    if (!sheet) return;
    const density = window.devicePixelRatio;
    sheet.canvas.width = Math.ceil(width * density); // this clears it, too
    sheet.canvas.height = Math.ceil(height * density);
    // Setting the size has also reset the transform and the composite mode. So the scale doesn't
    // add up from run to run, and the stroke can reach the empty canvas.
    sheet.scale(density, density);
    sheet.lineWidth = lineWidth;
    sheet.lineCap = 'round';
    sheet.lineJoin = 'round';
    sheet.stroke(everywhere(outlines, origins));
    sheet.globalCompositeOperation = 'source-atop'; // from now on colour reaches the lines alone
  }, [outlines, origins, width, height, lineWidth]);
  useLayoutEffect(() => {
    const sheet = canvas.current?.getContext('2d');
    if (!sheet) return;
    const colour = sheet.createLinearGradient(0, 0, width, height);
    colour.addColorStop(0, from);
    colour.addColorStop(1, to);
    sheet.fillStyle = colour;
    // Opaque colours cover those of the last run completely. Clear ones would mix with them.
    sheet.fillRect(0, 0, width, height);
  }, [outlines, origins, width, height, lineWidth, from, to]);
  return <canvas ref={canvas} style={{ position: 'absolute', left: 0, top: 0, width, height }} />;
}

function everywhere(outlines: GradientLinesProps['outlines'], origins: GradientLinesProps['origins']): Path2D {
  const once = new Path2D();
  for (const { d, at } of outlines) once.addPath(new Path2D(d), new DOMMatrix([...at]));
  const all = new Path2D();
  // The numbers left out are those of a matrix that changes nothing, so this only moves the path.
  for (const [e, f] of origins) all.addPath(once, { e, f });
  return all;
}
