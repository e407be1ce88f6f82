/*
 * Checks the addresses built for a point or a named place, and which pages may load inside the
 * embedded map.
 */
import { expect, it } from 'vitest';
import { config } from '@/platform/device/config';
import { exactEmbedUrl, isMapPage, mapsEmbedUrl, mapsSearchUrl, mapsUrl } from './mapLinks';

it('names a point to the maps service with six decimals', () => {
  const point = { lat: 6.5, lng: -0.12345678 };
  // Both numbers get six decimals, by padding or rounding: 6.5 becomes 6.500000. The host is left
  // open, because it comes from the config.
  expect(exactEmbedUrl(point)).toMatch(/^https:\/\/[^/]+\/maps\?q=6\.500000,-0\.123457&z=17&output=embed$/);
  expect(mapsUrl(point)).toMatch(/^https:\/\/[^/]+\/maps\/search\/\?api=1&query=6\.500000,-0\.123457$/);
});

it('hands over the name of a place as it is', () => {
  const place = 'Cais do "Sodré" & Graça #2';
  for (const [address, key] of [
    [mapsEmbedUrl(place), 'q'],
    [mapsSearchUrl(place), 'query'],
  ] as const) {
    // Left unencoded, the & would end the value and the # would start a fragment, so the name is
    // read back whole.
    expect(new URL(address).searchParams.get(key)).toBe(place);
  }
});

const origin = config.mapsOrigin;
const host = new URL(origin).host.replace('www.', '');
it.each([
  [mapsEmbedUrl('Graça'), true],
  [`https://maps.${host}/maps/embed?pb=1`, true],
  [`HTTPS://${host.toUpperCase()}/Maps`, true],
  ['about:blank', true],
  [`http://${host}/maps`, false],
  [`https://${host}/search?q=maps`, false],
  [`https://${host}.example/maps`, false],
  [`https://example.org/?https://${host}/maps`, false],
  ['javascript:alert(1)', false],
])('%s may load in a map: %s', (address, may) => {
  expect(isMapPage(address)).toBe(may);
});
