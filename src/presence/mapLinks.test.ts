import { expect, it } from 'vitest';
import { exactEmbedUrl, mapsUrl } from './mapLinks';

it('names a point to the maps service with six decimals', () => {
  const point = { lat: 6.5, lng: -0.12345678 };
  expect(exactEmbedUrl(point)).toMatch(/^https:\/\/[^/]+\/maps\?q=6\.500000,-0\.123457&z=17&output=embed$/);
  expect(mapsUrl(point)).toMatch(/^https:\/\/[^/]+\/maps\/search\/\?api=1&query=6\.500000,-0\.123457$/);
});
