/*
 * Writes the mark as SVG text, for use where no component can draw it. The front bubble comes
 * after the back one and so covers it.
 */
import type { Colourway } from './brand';
import { mark } from './mark';
import { markOutlines } from './markOutlines';

/** The mark as a picture of its own. A page has one space of names for all its pictures: `id` is this one's. */
export function markSvg({ back, front, rim, gap }: Colourway, id = 'gap'): string {
  const [, , width, height] = mark.viewBox;
  const hasRim = rim !== 'none';
  // Half of a stroke falls inside the outline, hence the doubling; a rim pushes the gap further
  // out.
  const cut = 2 * (markOutlines.gap + (hasRim ? markOutlines.rim : 0));
  const path = (outline: 'back' | 'front', fill: string, more = '') =>
    `<path d="${markOutlines[outline]}" fill="${fill}" ${more} />`;
  const edge = (colour: string, thickness: number) =>
    `stroke="${colour}" stroke-width="${thickness}" stroke-linejoin="round"`;
  // The mask is always written, but without `gap` nothing refers to it and the back bubble stays
  // whole.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${mark.viewBox.join(' ')}">
    <mask id="${id}" maskUnits="userSpaceOnUse" x="0" y="0" width="${width}" height="${height}">
      <rect width="${width}" height="${height}" fill="${mark.maskKeep}" />
      ${path('front', mark.maskCut, edge(mark.maskCut, cut))}
    </mask>
    ${path('back', back, gap ? `mask="url(#${id})"` : '')}
    ${hasRim ? path('front', front === 'none' ? 'none' : rim, edge(rim, 2 * markOutlines.rim)) : ''}
    ${front === 'none' ? '' : path('front', front)}
  </svg>`;
}
