/*
 * Compares the drawn size and stroke width of icons with fixed values; toMatchObject lets icons
 * not listed here pass.
 */
import { expect, it } from 'vitest';
import { drawnSizes } from '@/testing/iconSheet';
import * as icons from './icons';

it('draws the icons that have a size of their own in it', async () => {
  expect(await drawnSizes(icons)).toMatchObject({
    ObArrow: '16 × 16, 2',
    ObChevronBack: '18 × 18, 1.7',
    ObMarkDot: '36 × 36, 2.2',
    ObEye: '18 × 18, 1.7',
    ObMinus: '16 × 16, 1.8',
    ObPlus: '16 × 16, 1.8',
  });
});
