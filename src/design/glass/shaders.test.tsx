/// <reference types="vite/client" />
import init from 'canvaskit-wasm/bin/full/canvaskit';
import engineFile from 'canvaskit-wasm/bin/full/canvaskit.wasm?url';
import { expect, it } from 'vitest';
import { openDrawing } from '@/platform/browser/drawingEngine';
import type { Uniforms } from '@/platform/pictures/skia.types';
import { ENERGY_SKSL } from './energy';
import { GROUND_SKSL, PANE_SKSL } from './groundShader';
import { LIQUID_SKSL } from './prismShader';
import { clearPane, drawnByPhone, energy, ground, height, prism, ring, skin, width } from './shaders.fake';
import { SKIN_SKSL } from './skinShader';

it('draws in a browser what a phone draws', async () => {
  const kit = await init({ locateFile: () => engineFile });
  const page = new OffscreenCanvas(1, 1);
  const drawing = openDrawing(page);
  const copy = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true });
  const pictures: [string, Uniforms][] = [
    [SKIN_SKSL, skin()],
    [GROUND_SKSL, ground(3)],
    [PANE_SKSL, clearPane(3)],
    [LIQUID_SKSL, prism(ring, 1)],
    [ENERGY_SKSL, energy(1)],
  ];
  for (const [source, uniforms] of pictures) {
    drawing?.paint(source, uniforms, width, height, 1);
    copy?.clearRect(0, 0, width, height);
    copy?.drawImage(page, 0, 0);
    const ours = copy?.getImageData(0, 0, width, height).data ?? [];
    const theirs = drawnByPhone(kit, source, uniforms, width, height);
    // A canvas gives colours that are not yet multiplied by their alpha, which leaves nothing exact of faint ones.
    const far = theirs.filter((channel, i) => {
      const alpha = ours[i - (i % 4) + 3] ?? 0;
      return Math.abs(channel - (i % 4 === 3 ? alpha : ((ours[i] ?? 0) * alpha) / 255)) > 3;
    });
    expect(far.length).toBeLessThan(20);
  }
  drawing?.close();
});
